import { TextField } from '../../../ui/controls/TextField.tsx'

interface TimeFieldProps {
  label: string
  /** As `toFieldTime` writes it. */
  value: string
  onChange: (value: string) => void
}

export const TimeField = ({ label, value, onChange }: TimeFieldProps) => (
  <TextField
    label={label}
    type="datetime-local"
    step={1}
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)
