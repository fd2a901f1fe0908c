import { useId } from 'react'

interface TextAreaProps {
  label: string
  value: string
  maxLength: number
  onChange: (text: string) => void
}

/** Grows with its text. */
export function TextArea({ label, value, maxLength, onChange }: TextAreaProps) {
  const id = useId()
  return (
    <div className="field">
      <label className="field-label" htmlFor={id}>
        {label}
      </label>
      <textarea
        id={id}
        className="blog-text-area"
        rows={3}
        value={value}
        maxLength={maxLength}
        onChange={({ target }) => onChange(target.value)}
      />
    </div>
  )
}
