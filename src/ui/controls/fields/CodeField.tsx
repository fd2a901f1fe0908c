import { useEffect, useRef } from 'react'
import { classes } from '../classes.ts'

export const codeLength = 6

interface CodeFieldProps {
  label: string
  code: string
  readOnly: boolean
  /** The code was rejected. */
  isWrong?: boolean
  onChange: (code: string) => void
}

/** A one-time code in cells, with one transparent input over them: pasting, editing and autofill work as usual. */
export function CodeField({ label, code, readOnly, isWrong = false, onChange }: CodeFieldProps) {
  const input = useRef<HTMLInputElement>(null)
  // After a rejected code the field is full: select it, or further digits would be cut off.
  useEffect(() => {
    if (readOnly) return
    input.current?.focus()
    input.current?.select()
  }, [readOnly])
  return (
    <div dir="ltr" className="group relative grid grid-cols-6 gap-2">
      {Array.from({ length: codeLength }, (_, cell) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: cells are identified by position
          key={cell}
          className={classes(
            'grid h-13 place-items-center rounded-md border font-medium text-xl tabular-nums',
            isWrong ? 'border-danger' : 'border-field',
            cell === Math.min(code.length, codeLength - 1) &&
              'group-focus-within:border-focus group-focus-within:ring-1 group-focus-within:ring-focus',
          )}
        >
          {code[cell]}
        </span>
      ))}
      <input
        ref={input}
        className="absolute inset-0 cursor-text opacity-0"
        aria-label={label}
        aria-invalid={isWrong}
        inputMode="numeric"
        autoComplete="one-time-code"
        readOnly={readOnly}
        value={code}
        onChange={(event) => onChange(event.target.value.replace(/\D/g, '').slice(0, codeLength))}
      />
    </div>
  )
}
