import { Button } from '../../ui/controls/Button.tsx'
import { card } from './card.ts'

interface ActionToastProps {
  message: string
  label: string
  onPress: () => void
}

/** A message beside the one thing that people can do about it. */
export function ActionToast({ message, label, onPress }: ActionToastProps) {
  return (
    <div className={`${card} flex items-center gap-4 py-3 pr-3 pl-4`}>
      <p className="min-w-0">{message}</p>
      <Button variant="primary" size="sm" onClick={onPress}>
        {label}
      </Button>
    </div>
  )
}
