import { Button } from '../../../shell/controls/Button.tsx'

interface ActionToastProps {
  message: string
  label: string
  onPress: () => void
}

/** A message beside the one thing that people can do about it. */
export function ActionToast({ message, label, onPress }: ActionToastProps) {
  return (
    <div className="flex w-(--width) items-center gap-4 rounded-lg border border-border bg-raised py-3 pr-3 pl-4 text-foreground text-sm shadow-floating">
      <p className="min-w-0 flex-1">{message}</p>
      <Button variant="primary" size="sm" onClick={onPress}>
        {label}
      </Button>
    </div>
  )
}
