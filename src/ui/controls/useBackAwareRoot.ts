import { useBackAwareOpenState } from './navigation-overlays/useBackAwareOpenState.ts'

interface RootOpenProps {
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
}

/** A root's properties, with the plain open handler that screens use in place of the kit's own. */
export type RootProps<KitProps> = Omit<KitProps, keyof RootOpenProps> & RootOpenProps

/** The same properties for the kit's root, with an open state that the back button can close. */
export function useBackAwareRoot<Props extends RootOpenProps>({
  open,
  defaultOpen,
  onOpenChange,
  ...rest
}: Props) {
  const state = useBackAwareOpenState({ isOpen: open, defaultOpen, onOpenChange })
  return { ...rest, open: state.isOpen, onOpenChange: state.onOpenChange }
}
