import './toolbar.css'
import { type ComponentProps, createContext } from 'react'
import { classes } from '../../ui/controls/classes.ts'
import { Separator } from '../../ui/controls/Separator.tsx'
import { moveBetweenButtons } from './moveBetweenButtons.ts'

/** The side of its button on which a tooltip opens: away from the selected text. */
export const TooltipSide = createContext<'top' | 'bottom'>('top')

/** A row of buttons. Tab reaches one of them, and the arrow keys lead to the others. */
export const Toolbar = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div ref={moveBetweenButtons} role="toolbar" className={classes('toolbar', className)} {...rest} />
)

/** Is not displayed, nor does it take any space, if it holds no button. */
export const ToolbarGroup = ({ className, ...rest }: ComponentProps<'div'>) => (
  <div className={classes('toolbar-group', className)} {...rest} />
)

export const ToolbarSeparator = () => <Separator orientation="vertical" className="toolbar-separator" />
