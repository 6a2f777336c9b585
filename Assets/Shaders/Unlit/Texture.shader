// A texture as it is, at every hour.
lit 0
