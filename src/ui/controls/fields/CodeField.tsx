import { useEffect, useRef } from 'react'
import { classes } from '../classes.ts'
import { useFilteredText } from './useFilteredText.ts'

export const codeLength = 6

interface CodeFieldProps {
  label: string
  code: string
  readOnly: boolean
  /** The code was rejected. */
  isWrong?: boolean
  /** Off where nobody has to type a code: a phone would show its keyboard. */
  takesFocus?: boolean
  onChange: (code: string) => void
}

/** Japanese and Arabic keyboards send digits of their own. */
const digitsIn = (text: string) =>
  text
    .normalize('NFKC')
    .replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16))
    .replace(/\D/g, '')
    .slice(0, codeLength)

/** A one-time code in cells, with one transparent input over them: pasting, editing and autofill work as usual. */
export function CodeField({
  label,
  code,
  readOnly,
  isWrong = false,
  takesFocus = true,
  onChange,
}: CodeFieldProps) {
  const input = useRef<HTMLInputElement>(null)
  const typing = useFilteredText(code, (text) => onChange(digitsIn(text)))
  const shown = digitsIn(typing.value)
  // After a rejected code the field is full: select it, as each click does, or further digits would be cut off.
  useEffect(() => {
    if (readOnly || !takesFocus) return
    input.current?.focus()
    input.current?.select()
  }, [readOnly, takesFocus])
  return (
    <div dir="ltr" className="group relative grid grid-cols-6 gap-2">
      {Array.from({ length: codeLength }, (_, cell) => (
        <span
          // biome-ignore lint/suspicious/noArrayIndexKey: cells are identified by position
          key={cell}
          className={classes(
            'grid h-13 place-items-center rounded-md border font-medium text-xl tabular-nums',
            isWrong ? 'border-danger' : 'border-field',
            cell === Math.min(shown.length, codeLength - 1) &&
              'group-focus-within:border-focus group-focus-within:ring-1 group-focus-within:ring-focus',
          )}
        >
          {shown[cell]}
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
        onClick={({ currentTarget }) => {
          // Later, because browsers drop the selection after a click.
          if (code.length === codeLength) setTimeout(() => currentTarget.select())
        }}
        {...typing}
      />
    </div>
  )
}
