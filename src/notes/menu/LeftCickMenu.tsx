import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { noteMenu, openNoteMenu } from './noteMenu.ts'

interface LeftCickMenuProps {
  /** Must select the note that the menu is for. */
  onTrigger: () => void
  className?: string
}

/** The button that opens a card's menu. */
export const LeftCickMenu = observer(function LeftCickMenu({ onTrigger, className }: LeftCickMenuProps) {
  const { t } = useTranslation()
  const button = useRef<HTMLButtonElement>(null)
  const { isOpen, anchor } = noteMenu.get()
  const isOwn = isOpen && anchor === button.current
  return (
    <button
      ref={button}
      type="button"
      className={classes('icon-button', className)}
      aria-label={t('more')}
      aria-haspopup="menu"
      aria-expanded={isOwn}
      data-popup-open={isOwn || undefined}
      onClick={(event) => {
        event.stopPropagation()
        // Ends the smooth scroll that brings the button into view by keyboard. The menu would close when its card moves on.
        event.currentTarget.scrollIntoView({ behavior: 'instant', block: 'nearest' })
        onTrigger()
        openNoteMenu(event.currentTarget, event.currentTarget)
      }}
    >
      <IconlyFlatIcon name="more" width="1.125rem" />
    </button>
  )
})
