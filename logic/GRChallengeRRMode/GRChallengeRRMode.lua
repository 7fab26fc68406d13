-- The rules of a road race by bike among friends. They come with the group rides.
GRChallengeRRMode = {}
