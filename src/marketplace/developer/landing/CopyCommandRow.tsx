/*
 * Shows a command with a button that copies it and briefly turns into a check mark. A click that
 * copies raises a counter, and an effect sets the counter back to 0 after the confirmation time.
 */
import { useEffect, useState } from 'react'
import { copyText } from '../../../platform/copyText.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

/** How long the check mark is shown, in milliseconds. */
const confirmationTime = 1400

interface CopyCommandRowProps {
  command: string
  /** The button's accessible name. */
  label: string
}

/** A terminal command with a copy button. */
export function CopyCommandRow({ command, label }: CopyCommandRowProps) {
  // A counter rather than a boolean, so that a second click during the confirmation changes the
  // state again. Going from 1 to 2 clears the running timer and starts a full 1400 ms anew.
  const [copies, setCopies] = useState(0)
  const isCopied = copies > 0
  useEffect(() => {
    if (copies === 0) return
    const timer = setTimeout(() => setCopies(0), confirmationTime)
    // Also stops the timer when the row is removed.
    return () => clearTimeout(timer)
  }, [copies])
  return (
    <div className="dev-command">
      <code dir="auto" className="wrap-anywhere min-w-0 flex-1 py-2 text-xs">
        {command}
      </code>
      <Button
        size="icon"
        variant="ghost"
        aria-label={isCopied ? `${label} •` : label}
        title={label}
        onClick={() => copyText(command) && setCopies(copies + 1)}
      >
        <IconlyFlatIcon name={isCopied ? 'check' : 'copy'} width={18} />
      </Button>
    </div>
  )
}
