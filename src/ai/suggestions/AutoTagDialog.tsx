import { useState } from 'react'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { useAsyncAction } from '../../ui/controls/buttons/useAsyncAction.ts'
import { Choices } from '../../ui/controls/fields/Choices.tsx'
import { TagChoiceChip } from './TagChoiceChip.tsx'

interface AutoTagDialogProps {
  tags: readonly string[]
  /** Initially selected. */
  selected?: readonly string[]
  onSelect: (tags: string[], isBefore: boolean) => Promise<unknown>
}

/** Chooses from the tags that a model has suggested for a note, then closes. */
export function AutoTagDialog({ tags, selected = [], onSelect }: AutoTagDialogProps) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  const [chosen, setChosen] = useState<readonly string[]>(selected)
  const [place, setPlace] = useState<'before' | 'after'>('after')
  const [isSaving, confirm] = useAsyncAction(async () => {
    await onSelect(
      tags.filter((tag) => chosen.includes(tag)),
      place === 'before',
    )
    closeDialog()
  })
  return (
    <div className="flex flex-col gap-5">
      <div className="flex flex-wrap gap-2">
        {tags.map((tag) => (
          <TagChoiceChip
            key={tag}
            label={<bdi>{tag}</bdi>}
            value={chosen.includes(tag)}
            onChange={(isChosen) =>
              setChosen(isChosen ? [...chosen, tag] : chosen.filter((other) => other !== tag))
            }
          />
        ))}
      </div>
      <Choices
        label={t('insert-place')}
        value={place}
        onChange={setPlace}
        options={[
          { value: 'before', label: t('insert-before') },
          { value: 'after', label: t('insert-after') },
        ]}
      />
      <div className="flex flex-wrap justify-end gap-2">
        <Button onClick={() => setChosen(tags)}>{t('select-all')}</Button>
        <Button variant="primary" isLoading={isSaving} onClick={() => void confirm()}>
          {t('confirm')}
        </Button>
      </div>
    </div>
  )
}
