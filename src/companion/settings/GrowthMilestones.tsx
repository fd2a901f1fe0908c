import { useState } from 'react'
import type { CompanionAdoption } from '../../contracts/companion/companion.ts'
import { textIn } from '../../texts/textPair.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'

interface GrowthMilestonesProps {
  locale: string
  adoption: CompanionAdoption
  isOff: boolean
  isSaving: boolean
  onSave: (thresholds: number[]) => void
}

export const areMilestones = (values: readonly number[]) =>
  values.length >= 2 &&
  values.every((value, place) => Number.isSafeInteger(value) && value > (values[place - 1] ?? 0))

/** The form for the Sparks that each new form needs. All values are saved together. */
export function GrowthMilestones({ locale, adoption, isOff, isSaving, onSave }: GrowthMilestonesProps) {
  const text = textIn(locale)
  const saved = adoption.thresholds.map(String)
  const basis = `${adoption.id} ${saved}`
  /** The typed values, and the saved ones that they are based on. If those change, the draft is discarded. */
  const [draft, setDraft] = useState({ basis, typed: saved })
  const typed = draft.basis === basis ? draft.typed : saved

  const milestones = typed.map(Number)
  const isValid = areMilestones(milestones)
  const canSave = !isOff && isValid && milestones.join() !== saved.join()
  return (
    <section aria-disabled={isOff} data-off={isOff || undefined}>
      <h3>{text({ en: 'Growth milestones', zh: '成长节点' })}</h3>
      <p>
        {text({
          en: 'Choose the total Sparks needed for each evolution. Each milestone must be higher.',
          zh: '决定每次进化需要累计多少灵光；后一个节点需高于前一个。',
        })}
      </p>
      <div className="companion-numbers">
        {typed.map((value, place) => (
          <TextField
            // biome-ignore lint/suspicious/noArrayIndexKey: milestones never change their places
            key={place}
            type="number"
            inputMode="numeric"
            min={1}
            max={1_000_000}
            label={text({ en: `Milestone ${place + 1}`, zh: `第 ${place + 1} 阶` })}
            value={value}
            disabled={isOff}
            onChange={({ target }) => setDraft({ basis, typed: typed.with(place, target.value) })}
          />
        ))}
      </div>
      {!isValid && (
        <p role="alert">
          {text({
            en: 'Milestones must be increasing positive whole numbers.',
            zh: '成长节点需要是依次增大的正整数。',
          })}
        </p>
      )}
      {/* Not `disabled`, because the button would lose the focus after saving. */}
      <Button aria-disabled={!canSave} isLoading={isSaving} onClick={() => canSave && onSave(milestones)}>
        {text({ en: 'Save milestones', zh: '保存成长节点' })}
      </Button>
    </section>
  )
}
