import { apiUrl } from '../../transport/apiOrigin.ts'
import { isLocalFile } from '../addresses/fileAddress.ts'
import { computeWaveformPeaks, lowestPeak } from './computeWaveformPeaks.ts'

export const barCount = 28

/** What stands in until a recording is read, or where it can't be. */
export const flatWaveform: readonly number[] = Array(barCount).fill(lowestPeak)

/** Samples a second, the fewest that every browser takes: an hour at the usual rate would need a gigabyte. */
const sampleRate = 8000

const waveforms = new Map<string, Promise<number[]>>()

async function readWaveform(preview: string): Promise<number[]> {
  const response = isLocalFile(preview)
    ? await fetch(preview)
    : await fetch(apiUrl(preview), { credentials: 'include' })
  if (!response.ok) throw new Error(`The recording could not be loaded (${response.status})`)
  const decoder = new OfflineAudioContext(1, 1, sampleRate)
  const sound = await decoder.decodeAudioData(await response.arrayBuffer())
  return computeWaveformPeaks(sound.getChannelData(0), barCount)
}

/** The peaks of a recording. Cards come and go while people scroll: each recording is read once. */
export function loadWaveform(preview: string): Promise<number[]> {
  const known = waveforms.get(preview)
  if (known) return known
  const reading = readWaveform(preview)
  waveforms.set(preview, reading)
  reading.catch(() => waveforms.delete(preview))
  return reading
}
