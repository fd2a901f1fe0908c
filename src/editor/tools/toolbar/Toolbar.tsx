import './toolbar.css'
import { useEditorRef } from 'platejs/react'
import {
  type ComponentProps,
  createContext,
  type KeyboardEvent,
  type MouseEvent,
  useEffect,
  useRef,
} from 'react'
import { classes } from '../../../ui/controls/classes.ts'
import { Separator } from '../../../ui/controls/Separator.tsx'
import { isFormField } from '../../surface/keyboard/isFormField.ts'
import { focusNow } from '../../surface/renderNow.tsx'
import { moveBetweenButtons } from './moveBetweenButtons.ts'
import { addToolbar } from './openToolbars.ts'

/** The side of its button on which a tooltip opens: away from the selected text. */
export const TooltipSide = createContext<'top' | 'bottom'>('top')

/**
 * A row of buttons. Alt+F10 leads from the text to it, since Tab indents text, and Escape back. Tab reaches one of the
 * buttons, and the arrow keys lead to the others.
 */
export function Toolbar({ className, ...rest }: Omit<ComponentProps<'div'>, 'ref'>) {
  const editor = useEditorRef()
  const bar = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = bar
    if (!current) return
    const removeToolbar = addToolbar(editor, current)
    const removeKeys = moveBetweenButtons(current)
    return () => {
      removeToolbar()
      removeKeys()
    }
  }, [editor])
  const handleKeyDown = (event: KeyboardEvent<HTMLElement>) => {
    const { key, target, currentTarget } = event
    // The keys of its menus bubble here too.
    if (key !== 'Escape' || !(target instanceof Node && currentTarget.contains(target))) return
    event.preventDefault()
    event.stopPropagation()
    focusNow(editor)
  }
  return (
    <div
      ref={bar}
      role="toolbar"
      aria-keyshortcuts="Alt+F10"
      className={classes('toolbar', className)}
      onKeyDown={handleKeyDown}
      onMouseDown={keepFocus}
      {...rest}
    />
  )
}

/** A press between the buttons would take the focus from the text. */
function keepFocus(event: MouseEvent) {
  if (event.target instanceof Element && !isFormField(event.target)) event.preventDefault()
}

/** Is not displayed, nor does it take any space, if it holds no button. */
export const ToolbarGroup = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div className={classes('toolbar-group', className)} {...rest} />
)

export const ToolbarSeparator = () => <Separator orientation="vertical" className="toolbar-separator" />
