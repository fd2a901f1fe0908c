import { type ReactElement, type ReactNode, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { AsyncButton, Button } from '../../controls/buttons/Button.tsx'
import { useAsyncAction } from '../../controls/buttons/useAsyncAction.ts'
import { BackAwarePopover } from '../../controls/floating/Popover.tsx'
import { Icon } from '../../icons/Icon.tsx'

interface TipsPopoverProps {
  /** The question. */
  content: ReactNode
  /** The trigger. */
  children: ReactElement
  /** The popover closes after this resolves, and stays open if it rejects, once the caller has said why. */
  onConfirm?: () => unknown
  onCancel?: () => void
  isLoading?: boolean
}

/** Asks for confirmation of a deletion, in a popover beside its trigger. */
export function TipsPopover({ content, children, onConfirm, onCancel, isLoading = false }: TipsPopoverProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [isDeleting, remove] = useAsyncAction(async () => {
    await onConfirm?.()
    setOpen(false)
  })
  const cancel = () => {
    setOpen(false)
    onCancel?.()
  }

  return (
    <BackAwarePopover
      trigger={children}
      isOpen={isOpen}
      onOpenChange={setOpen}
      side="bottom"
      sideOffset={8}
      className="w-[min(300px,100vw-24px)] p-0"
      aria-label={t('delete')}
    >
      <div className="flex gap-3 p-4">
        <span className="flex size-9 flex-none items-center justify-center rounded-md bg-danger/12 text-danger">
          <Icon icon="tabler:trash" width={17} />
        </span>
        <div className="min-w-0">
          <p className="text-pretty font-semibold">{content}</p>
          <p className="text-muted text-xs">{t('delete')}</p>
        </div>
      </div>
      <div className="flex flex-wrap justify-end gap-1 border-border border-t p-2">
        <Button variant="ghost" size="sm" onClick={cancel}>
          {t('cancel')}
        </Button>
        <AsyncButton
          variant="ghost"
          size="sm"
          className="text-danger"
          isLoading={isLoading || isDeleting}
          onClick={() => remove().catch(() => {})}
        >
          {t('delete')}
        </AsyncButton>
      </div>
    </BackAwarePopover>
  )
}
