import type { ComponentProps } from 'react'
import type { TaskState } from './task.ts'

interface RoundCheckboxProps extends Omit<ComponentProps<'input'>, 'checked'> {
  checked: TaskState
}

/** The box of a task. */
export const RoundCheckbox = ({ checked, ...rest }: RoundCheckboxProps) => (
  <input
    type="checkbox"
    className="task-box"
    checked={checked === true}
    // HTML has no attribute for it.
    ref={(box) => {
      if (box) box.indeterminate = checked === 'indeterminate'
    }}
    {...rest}
  />
)
