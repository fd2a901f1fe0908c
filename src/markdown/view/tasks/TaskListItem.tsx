import { type ReactNode, use } from 'react'
import { stay } from '../../../ui/controls/stay.ts'
import { NoteActions } from '../NoteActions.ts'
import { RoundCheckbox } from './RoundCheckbox.tsx'
import { linesOf, stateOf, type Task } from './task.ts'

interface TaskListItemProps {
  task: Task
  label: string
  /** The lists below its text. */
  lists: ReactNode
  children: ReactNode
}

export function TaskListItem({ task, label, lists, children }: TaskListItemProps) {
  const { setTasks } = use(NoteActions)
  const state = stateOf(task)
  return (
    <li className="task-list-item" data-checked={state === true || undefined}>
      <RoundCheckbox
        checked={state}
        aria-label={label}
        readOnly={!setTasks}
        aria-readonly={!setTasks}
        onClick={stay}
        onChange={() => setTasks?.(linesOf(task), state !== true)}
      />
      {/* biome-ignore lint/a11y: no control, it only keeps a click beside the box from opening the note */}
      <div className="task-text" onClick={stay}>
        {children}
      </div>
      {lists}
    </li>
  )
}
