import { useRef, useState } from 'react'
import type { SpeciesId } from '../../contracts/companion/companion.ts'
import { type ClipName, clipCycle, companionClipUrl } from '../catalogue/mediaUrls.ts'
import { CompanionClipPlayer } from './CompanionClipPlayer.tsx'
import { pickAnother } from './pickAnother.ts'
import { reactionTo } from './reactionTo.ts'

interface RandomClipsProps {
  speciesId: SpeciesId
  form: number
  /** Plays all clips. Otherwise only idle ones, and reactions to taps. */
  cycles: boolean
  alt: string
  poster: string
  className?: string
  onEnded?: () => void
  onError: () => void
}

const idleClips = clipCycle.filter(({ kind }) => kind === 'idle')
const reactions = clipCycle.filter(({ kind }) => kind === 'interact')

/** Plays random short clips. All of them start and end in the same pose. */
export function RandomClips({ speciesId, form, cycles, onEnded, ...player }: RandomClipsProps) {
  const choices = cycles ? clipCycle : idleClips
  const [playing, setPlaying] = useState(() => {
    const clip = pickAnother(choices)
    return { clip, chosen: clip, sequence: 1 }
  })
  const taps = useRef<number[]>([])
  const reaction = useRef<ClipName>(undefined)
  const [tapCount, setTapCount] = useState(0)

  function tap() {
    setTapCount((count) => count + 1)
    const { variant, recent } = reactionTo([...taps.current, Date.now()])
    taps.current = recent
    reaction.current = reactions.find((clip) => clip.variant === variant)
  }

  function playNext() {
    const chosen = reaction.current ? playing.chosen : pickAnother(choices, playing.chosen)
    setPlaying({ clip: reaction.current ?? chosen, chosen, sequence: playing.sequence + 1 })
    reaction.current = undefined
    taps.current = []
    onEnded?.()
  }

  const { clip, sequence } = playing
  return (
    <>
      {/* Prefetched when the browser is idle, so that the next clip starts without a delay. */}
      {(cycles ? clipCycle : reactions).map((next) => {
        const address = companionClipUrl(speciesId, form, next)
        return <link key={address} rel="prefetch" as="video" href={address} />
      })}
      <CompanionClipPlayer
        {...player}
        clip={{
          id: [speciesId, form, clip.kind, clip.variant, sequence].join('-'),
          src: companionClipUrl(speciesId, form, clip),
        }}
        tapSequence={cycles ? undefined : tapCount}
        onInteract={cycles ? undefined : tap}
        onEnded={playNext}
      />
    </>
  )
}
