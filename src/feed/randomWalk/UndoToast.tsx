import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

export interface TakenMessage {
  icon: string
  /** A translation key. */
  text: string
}

/** Says what became of a card, and brings it back. */
export function UndoToast({ icon, text, onUndo }: TakenMessage & { onUndo: () => Promise<void> }) {
  const { t } = useTranslation()
  const [isPending, setPending] = useState(false)
  return (
    <div className="walk-undo" onPointerDown={stopPropagation}>
      <Icon icon={icon} width={18} className="text-muted" />
      <p className="min-w-0">{t(text)}</p>
      <AsyncButton
        size="sm"
        isLoading={isPending}
        onClick={async (event) => {
          event.stopPropagation()
          setPending(true)
          await onUndo()
          setPending(false)
        }}
      >
        {t('undo')}
      </AsyncButton>
    </div>
  )
}
