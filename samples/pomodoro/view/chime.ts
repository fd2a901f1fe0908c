/** Two soft notes, the second one higher when work begins again. */
export function chime(isWork: boolean) {
  const sound = new AudioContext()
  const notes = isWork ? [523.25, 783.99] : [659.25, 523.25]
  for (const [index, frequency] of notes.entries()) {
    const start = sound.currentTime + index * 0.22
    const tone = new OscillatorNode(sound, { frequency })
    const volume = new GainNode(sound, { gain: 0 })
    volume.gain.setValueAtTime(0, start)
    volume.gain.linearRampToValueAtTime(0.16, start + 0.02)
    volume.gain.exponentialRampToValueAtTime(0.001, start + 1.1)
    tone.connect(volume).connect(sound.destination)
    tone.start(start)
    tone.stop(start + 1.2)
    if (index > 0) tone.onended = () => void sound.close()
  }
}
