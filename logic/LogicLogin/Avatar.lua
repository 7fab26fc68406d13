-- What the member looks like.
Avatar = {}

local function Show(page, race, gender)
  AvatarPreview.Show(page:GetCharTran(), race, gender, math.floor(page:GetMuscleValue()), MemberInfo.Appearance(),
                     function(picture) page:SetAvatarTexture(picture) end)
end

local function Save(race, gender, morph, done)
  Busy()
  local request = ProfileAvatarRequest{avatar_race = race, avatar_gender = gender, avatar_morph = morph,
                                       member_id = MemberInfo.ID()}
  VorlixDomain.UpdateProfileAvatar(request, function()
    Free()
    local profile = MemberInfo.Profile()
    profile.avatar_race, profile.avatar_gender, profile.avatar_morph = race, gender, morph
    MemberInfo.UpdateProfile(profile)
    done()
  end, function()
    Free()
    SayOffline()
  end)
end

-- One is always chosen: what the member has, or the first. `back` is the way out without a change, if there's any.
function Avatar.Open(done, back)
  local page = OpenPage("Page_SelectAvatar")
  local profile = MemberInfo.Profile()
  local race, gender = math.max(profile.avatar_race, 1), profile.avatar_gender
  if gender < 1 then gender = profile.member_gender == 1 and 2 or 1 end
  page:Init()
  page:SetMuscleValue(profile.avatar_morph)
  page:SetupSelectButtons(function(newRace, newGender)
    race, gender = newRace, newGender
    Show(page, race, gender)
  end)
  page:SetupMuscleBar(function() Show(page, race, gender) end)
  page:SetupDoneButton(function(newRace, newGender, morph) Save(newRace, newGender, morph, done) end)
  if back then page:SetupBackButton(back) end
  page:SetSelectIcon(race, gender)
  Show(page, race, gender)
end
