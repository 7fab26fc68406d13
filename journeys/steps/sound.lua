-- How loud a tone of that many Hz is in the last half second of what the app has played, 0 to 32767.
function tone(frequency)
  local rate <const>, count <const> = 44100, 22050
  local played = read("app/heard.raw")
  local first = #played // 4 - count
  if first < 0 then return 0 end
  local step = 2 * math.pi * frequency / rate
  local sine, cosine = 0, 0
  for i = 0, count - 1 do
    local sample = string.unpack("<i2", played, (first + i) * 4 + 1)
    sine, cosine = sine + sample * math.sin(i * step), cosine + sample * math.cos(i * step)
  end
  return 2 * math.sqrt(sine ^ 2 + cosine ^ 2) / count
end

-- A minute of it for a microphone.
function put_tone(file, frequency, loudness)
  local samples = {}
  for i = 0, 16000 * 60 - 1 do
    samples[#samples + 1] = string.pack("<i2", math.floor(loudness * math.sin(i * 2 * math.pi * frequency / 16000)))
  end
  put(file, table.concat(samples))
end
