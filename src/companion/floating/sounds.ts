interface Sound {
  /** Hertz. */
  tones: readonly number[]
  /** Seconds between the starts of two tones. The other times are relative to the first start. */
  stagger: number
  peak: number
  attack: number
  release: number
  stop: number
}

const awardChime: Sound = {
  tones: [523.25, 659.25],
  stagger: 0.035,
  peak: 0.025,
  attack: 0.012,
  release: 0.16,
  stop: 0.16,
}

const evolutionChord: Sound = {
  tones: [392, 523.25, 659.25],
  stagger: 0.13,
  peak: 0.032,
  attack: 0.035,
  release: 0.78,
  stop: 0.72,
}

export const playAwardChime = (isEnabled: boolean) => void (isEnabled && play(awardChime))

export const playEvolutionChord = (isEnabled: boolean) => void (isEnabled && play(evolutionChord))

let companionAudioContext: AudioContext | undefined

/** Call it on the first click or key: some browsers block sound that starts without one. */
export function resumeCompanionAudio() {
  try {
    companionAudioContext ??= new AudioContext()
    if (companionAudioContext.state === 'suspended') companionAudioContext.resume().catch(() => {})
  } catch {
    // Fails without a sound card. The sound is optional.
  }
  return companionAudioContext
}

/** Not 0, which an exponential ramp can't reach. */
const silence = 0.0001

function play({ tones, stagger, peak, attack, release, stop }: Sound) {
  const context = resumeCompanionAudio()
  if (!context) return
  const start = context.currentTime
  const volume = context.createGain()
  volume.connect(context.destination)
  volume.gain.setValueAtTime(silence, start)
  volume.gain.exponentialRampToValueAtTime(peak, start + attack)
  volume.gain.exponentialRampToValueAtTime(silence, start + release)
  for (const [place, frequency] of tones.entries()) {
    const tone = context.createOscillator()
    tone.type = 'sine'
    tone.frequency.setValueAtTime(frequency, start)
    tone.connect(volume)
    tone.start(start + place * stagger)
    tone.stop(start + stop)
  }
}
