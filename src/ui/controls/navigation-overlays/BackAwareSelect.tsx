import { OverlayDepth } from '../back/OverlayDepth.tsx'
import { Select, type SelectProps } from '../Select.tsx'
import { type OpenStateProps, useBackAwareOpenState } from './useBackAwareOpenState.ts'

export function BackAwareSelect<Value extends string>({
  isOpen,
  defaultOpen,
  onOpenChange,
  ...rest
}: Omit<SelectProps<Value>, keyof OpenStateProps> & OpenStateProps) {
  const state = useBackAwareOpenState({ isOpen, defaultOpen, onOpenChange })
  return (
    <OverlayDepth>
      <Select {...rest} {...state} />
    </OverlayDepth>
  )
}
