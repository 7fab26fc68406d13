-- By bike against the clock, as a group: it stays together when its plan says so.
GRChallengeTTMode = {}
