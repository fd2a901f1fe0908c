import { type MouseEvent, useEffect, useRef, useState } from 'react'
import { copyText } from '../platform/copyText.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { classes } from '../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../ui/icons/IconlyFlatIcon.tsx'

/** Milliseconds for which the check mark is shown. */
const confirmationTime = 1800

interface CopyButtonProps {
  /** Or a function, for what takes time. */
  content: string | (() => string)
  /** The same for programs that read other formats. */
  forms?: () => Record<string, string>
  /** Size of the icon, a number in pixels. */
  size?: number | string
  className?: string
}

export function CopyButton({ content, forms, size = 20, className }: CopyButtonProps) {
  const { t } = useTranslation()
  const [isCopied, setCopied] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => window.clearTimeout(timer.current), [])

  const copy = (event: MouseEvent) => {
    event.stopPropagation()
    if (!copyText(typeof content === 'string' ? content : content(), forms?.())) return
    window.clearTimeout(timer.current)
    setCopied(true)
    timer.current = window.setTimeout(() => setCopied(false), confirmationTime)
  }
  const label = t(isCopied ? 'copied' : 'copy')
  return (
    <button
      type="button"
      className={classes('icon-button copy-button', className)}
      title={label}
      onClick={copy}
    >
      {isCopied ? (
        <IconlyFlatIcon name="check" width={size} />
      ) : (
        <IconlyFlatIcon name="copy" width={size} className="card-copy-icon" />
      )}
    </button>
  )
}
