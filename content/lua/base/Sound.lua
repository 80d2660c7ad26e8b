class "Sound"

function Sound.Play(key)
  local manager = Client.SoundManager.Get()
  if manager then manager:PlayAudioItem(key, false) end
end

function Sound.PlayMusic(key)
  local manager = Client.SoundManager.Get()
  if manager then manager:PlayAudioItem(key, true) end
end
