// The ground's painted layers, in the light of the hour.
lit 1
