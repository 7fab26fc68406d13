-- The member's mail. The page isn't there yet.
MailBox = {}

function MailBox.MailBoxInit() end
