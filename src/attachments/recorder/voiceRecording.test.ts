import { expect, test } from 'vitest'
import { voiceRecording } from './voiceRecording.ts'

test.each([
  ['audio/webm;codecs=opus', 75, 'webm', '01:15', 'audio/webm;codecs=opus'],
  ['audio/mp4', 3725, 'mp4', '62:05', 'audio/mp4'],
  ['audio/ogg;codecs=opus', 0, 'ogg', '00:00', 'audio/ogg;codecs=opus'],
  ['', 9, 'webm', '00:09', 'audio/webm'],
])(
  'names and describes a recording of type "%s" and %i seconds',
  (type, seconds, extension, duration, fileType) => {
    const file = voiceRecording(new Blob(['x'], { type }), seconds)
    expect(file.name).toMatch(new RegExp(`^my_recording_\\d+\\.${extension}$`))
    expect(file).toMatchObject({ type: fileType, audioDuration: duration, audioDurationSeconds: seconds })
  },
)
