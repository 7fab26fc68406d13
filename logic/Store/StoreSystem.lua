-- The shop. Its pages aren't there yet.
StoreSystem = {}

function StoreSystem.Setup() VorlixSystem.ShowToast("TOAST_MSG_NOT_YET", 3) end
