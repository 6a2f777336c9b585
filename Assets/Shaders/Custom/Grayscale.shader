// Without colours: what is still locked.
lit 0
grey 1
