import { useEffect, useState } from 'react'
import type { Attached } from './ComposerChips.tsx'

interface ShownChip {
  chip: Attached
  /** Existed when the strip was mounted, so it needs no entry animation. */
  isFirst: boolean
  isLeaving: boolean
}

/** The duration of a removed chip's animation, in milliseconds. */
const leavingTime = 300

/** Keeps removed chips until their animation has ended. */
export function useLeavingChips(chips: readonly Attached[]): ShownChip[] {
  const [shown, setShown] = useState<ShownChip[]>(() =>
    chips.map((chip) => ({ chip, isFirst: true, isLeaving: false })),
  )
  const keys = chips.map(({ key }) => key).join('\n')
  const [lastKeys, setLastKeys] = useState(keys)
  if (keys !== lastKeys) {
    setLastKeys(keys)
    const next = chips.map((chip) => {
      const known = shown.find((other) => other.chip.key === chip.key)
      return { chip, isFirst: known?.isFirst ?? false, isLeaving: false }
    })
    // Each stays in its place: an element that moves in the list has no transition.
    for (const [place, old] of shown.entries()) {
      if (!chips.some(({ key }) => key === old.chip.key)) next.splice(place, 0, { ...old, isLeaving: true })
    }
    setShown(next)
  }
  const isSomeLeaving = shown.some(({ isLeaving }) => isLeaving)
  useEffect(() => {
    if (!isSomeLeaving) return
    const timer = setTimeout(() => setShown((all) => all.filter(({ isLeaving }) => !isLeaving)), leavingTime)
    return () => clearTimeout(timer)
  }, [isSomeLeaving])
  return shown
}
