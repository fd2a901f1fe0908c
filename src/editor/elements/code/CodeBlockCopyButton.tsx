/*
 * Copies a text to the clipboard and shows a check mark for two seconds. If the clipboard refuses,
 * the error is logged and the icon stays as it was.
 */
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button, type ButtonProps } from '../../../ui/controls/Button.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

const confirmationTime = 2000

interface CodeBlockCopyButtonProps extends Omit<ButtonProps, 'value'> {
  /** What is copied. A function is asked at the moment of the click. */
  value: string | (() => string)
}

export function CodeBlockCopyButton({ value, ...rest }: CodeBlockCopyButtonProps) {
  const { t } = useTranslation()
  const [isCopied, setIsCopied] = useState(false)
  const timer = useRef<number>(undefined)
  useEffect(() => () => window.clearTimeout(timer.current), [])

  const copy = async () => {
    try {
      await navigator.clipboard.writeText(typeof value === 'function' ? value() : value)
    } catch (error) {
      console.error('Failed to copy code block', error)
      return
    }
    setIsCopied(true)
    // A repeated click starts the time again. With clicks at 0 and 1500 ms, the check mark stays
    // until 3500 ms instead of vanishing at 2000.
    window.clearTimeout(timer.current)
    timer.current = window.setTimeout(() => setIsCopied(false), confirmationTime)
  }

  // `onClick` comes after `rest`, so a caller's handler cannot replace the copying, while its
  // `aria-label` does replace the default.
  return (
    <Button variant="ghost" size="icon" aria-label={t('copy')} {...rest} onClick={copy}>
      <IconlyFlatIcon name={isCopied ? 'check' : 'copy'} width={16} />
    </Button>
  )
}
