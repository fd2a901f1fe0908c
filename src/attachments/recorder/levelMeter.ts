/** The bars of the meter, the newest last. */
export const levelCount = 30

const silence = 3

/** Measures how loud a stream is, once per frame. Returns a cleanup function. */
export function measureLevel(stream: MediaStream, onLevel: (level: number) => void): () => void {
  const context = new AudioContext()
  const source = context.createMediaStreamSource(stream)
  const analyser = context.createAnalyser()
  analyser.fftSize = 128
  analyser.smoothingTimeConstant = 0.7
  source.connect(analyser)
  const frequencies = new Uint8Array(analyser.frequencyBinCount)
  let frame = requestAnimationFrame(function measure() {
    analyser.getByteFrequencyData(frequencies)
    onLevel(levelOf(frequencies))
    frame = requestAnimationFrame(measure)
  })
  return () => {
    cancelAnimationFrame(frame)
    source.disconnect()
    context.close().catch((error) => console.warn('The audio context did not close:', error))
  }
}

/** The loudness in percent, in which the low tones of a voice count more than hiss. */
function levelOf(frequencies: Uint8Array): number {
  const count = frequencies.length
  const weightOf = (index: number) => (index < count / 3 ? 1.5 : index < (count * 2) / 3 ? 1.2 : 0.8)
  const sum = frequencies.reduce((total, value, index) => total + value * weightOf(index), 0)
  return Math.max((sum / count) * 1.5, silence)
}
