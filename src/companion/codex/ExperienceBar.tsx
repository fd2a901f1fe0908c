/*
 * Draws an adoption's experience as a row of ten segments with the figures beside it. The target
 * and the number of lit segments both come from growthOf, so the bar and the printed fraction
 * share one target.
 */
import type { CompanionAdoption } from '../../contracts/companion/companion.ts'
import { textIn } from '../../texts/textPair.ts'
import { growthOf } from './growthOf.ts'

/** The heights in pixels. With their tilt the segments look drawn by hand. */
const segments = [5, 7, 6, 8, 6, 7, 5, 8, 6, 7]
/**
 * Repeats along the row by place % 3: places 0, 3, 6 and 9 lean left, 1, 4 and 7 stay upright, and
 * 2, 5 and 8 lean right.
 */
const tilts = ['-1deg', undefined, '1deg']

export function ExperienceBar({ locale, adoption }: { locale: string; adoption: CompanionAdoption }) {
  const text = textIn(locale)
  // Experience of 25 with a target of 30 is 83.3 percent, which lights 9 of the 10 segments.
  const { target, litSegments } = growthOf(adoption)
  return (
    <div className="codex-experience">
      <span>{text({ en: 'EXP', zh: '经验' })}</span>
      <div
        role="progressbar"
        aria-label={text({ en: 'Growth experience', zh: '成长经验' })}
        aria-valuemin={0}
        aria-valuemax={target}
        aria-valuenow={adoption.experience}
      >
        {segments.map((height, place) => (
          <i
            // biome-ignore lint/suspicious/noArrayIndexKey: the segments never change their places
            key={place}
            data-lit={place < litSegments || undefined}
            style={{ height, rotate: tilts[place % 3] }}
          />
        ))}
      </div>
      <span>
        {adoption.experience}/{target}
      </span>
    </div>
  )
}
