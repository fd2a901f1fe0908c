import type { ComponentProps } from 'react'
import { EditorIcon, type EditorIconName } from '../../surface/EditorIcon.tsx'
import { ToolbarButton } from './ToolbarButton.tsx'
import { ToolbarMenu } from './ToolbarMenu.tsx'

interface ToolbarIconMenuProps extends Omit<ComponentProps<typeof ToolbarMenu>, 'trigger'> {
  /** The name of the button, which only has an icon. */
  label: string
  icon: EditorIconName
}

/** A menu behind an icon in a toolbar. */
export const ToolbarIconMenu = ({ label, icon, ...menu }: ToolbarIconMenuProps) => (
  <ToolbarMenu
    trigger={
      <ToolbarButton aria-label={label} tooltip={label}>
        <EditorIcon name={icon} />
      </ToolbarButton>
    }
    {...menu}
  />
)
