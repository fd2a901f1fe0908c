import { expect, test, vi } from 'vitest'
import { resumeCompanionAudio } from './sounds.ts'

test('the first press unlocks sounds that come later', () => {
  const resume = vi.fn(async () => {})
  vi.stubGlobal(
    'AudioContext',
    class {
      state = 'suspended'
      resume = resume
    },
  )
  resumeCompanionAudio()
  expect(resume).toHaveBeenCalled()
})
