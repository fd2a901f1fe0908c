import { expect, test } from 'vitest'
import { computeWaveformPeaks, seekByKey } from './audio/Waveform.tsx'
import { durationText, formatPlayTime } from './playTime.ts'

test.each([
  [187.9, '3:07'],
  [3600, '60:00'],
  [-1, '0:00'],
  [Infinity, '0:00'],
  [NaN, '0:00'],
])('%s seconds read "%s"', (seconds, text) => {
  expect(formatPlayTime(seconds)).toBe(text)
})

test.each([
  ['nothing', [], 3, [0.08, 0.08, 0.08]],
  ['silence', [0, 0, 0, 0], 2, [0.08, 0.08]],
  ['a loud negative sample', [0.25, 0, -0.5, 0.1], 2, [0.5, 1]],
  ['fewer samples than bars', [0.5, 1], 4, [0.5, 0.5, 1, 1]],
])('the bars of %s', (_, samples, count, peaks) => {
  expect(computeWaveformPeaks(samples, count)).toEqual(peaks)
})

test.each([
  ['ArrowRight', 28, 30, 30],
  ['ArrowLeft', 3, 30, 0],
  ['End', 3, 30, 30],
  ['Home', 3, 30, 0],
  ['a', 3, 30, undefined],
])('%s at second %i of %i seeks to %s', (key, currentTime, duration, target) => {
  expect(seekByKey(key, currentTime, duration)).toBe(target)
})

test.each([
  ['00:04', 4, 9, '00:04'],
  [null, 65, 9, '1:05'],
  [null, null, 9, '0:09'],
  [null, null, undefined, ''],
])('a duration of %s, %s or %s seconds reads "%s"', (audioDuration, audioDurationSeconds, found, text) => {
  expect(durationText({ audioDuration, audioDurationSeconds }, found)).toBe(text)
})
