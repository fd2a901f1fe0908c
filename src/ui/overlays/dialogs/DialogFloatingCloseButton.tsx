import { useTranslation } from '../../../texts/useTranslation.ts'
import { classes } from '../../controls/classes.ts'
import { Icon } from '../../icons/Icon.tsx'
import { transitionStyle } from '../motion/transitionStyle.ts'
import { type DialogLevel, dialogLevels } from './dialogLevels.ts'

const buttonMotion = transitionStyle({ duration: 0.8, bounce: 0.57, velocity: 0 })
const crossMotion = transitionStyle({ duration: 0.7, bounce: 0.42, velocity: 0 })

interface DialogFloatingCloseButtonProps {
  onClose: () => void
  level: DialogLevel
}

/** Closes a dialog that has no frame to put a button into. */
export function DialogFloatingCloseButton({ onClose, level }: DialogFloatingCloseButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classes('dialog-floating-close', dialogLevels[level].surface)}
      style={buttonMotion}
      aria-label={t('close')}
      onClick={onClose}
    >
      <span className="dialog-floating-cross flex" style={crossMotion}>
        <Icon icon="tabler:x" width={18} />
      </span>
    </button>
  )
}
