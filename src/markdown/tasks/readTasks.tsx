import { type ComponentProps, type ReactNode, use } from 'react'
import { stay } from '../../ui/controls/stay.ts'
import { NoteActions } from '../NoteActions.ts'
import type { ReadElement } from '../reading/Reading.ts'

/** A task of a note, as its text has it. */
interface Task {
  /** The number of its line, from 1. */
  line: number
  isChecked: boolean
  subtasks: Task[]
}

type TaskState = boolean | 'indeterminate'

const withSubtasks = (task: Task): Task[] => [task, ...task.subtasks.flatMap(withSubtasks)]

/** A task with others below it is as done as they are. */
function stateOf({ isChecked, subtasks }: Task): TaskState {
  const others = subtasks.flatMap(withSubtasks)
  if (others.length === 0) return isChecked
  const done = others.filter((task) => task.isChecked).length
  return done === others.length || (done > 0 && 'indeterminate')
}

/** The lines that a click on a task changes. */
const linesOf = (task: Task): number[] => withSubtasks(task).map(({ line }) => line)

const isList = (node: Node) => node instanceof HTMLElement && /^[uo]l$/.test(node.localName)

/** The box of a list item: in its text, or in its first paragraph where the items stand apart. */
const boxOf = (item: Element) =>
  item.querySelector<HTMLElement>(
    ':scope > [data-line]:first-child, :scope > p:first-child > [data-line]:first-child',
  )

function taskOf(item: Element): Task | undefined {
  const box = boxOf(item)
  if (!box) return undefined
  return {
    line: Number(box.dataset.line),
    isChecked: box.hasAttribute('checked'),
    subtasks: [...item.children].filter(isList).flatMap(tasksOf),
  }
}

const tasksOf = (list: Element): Task[] => [...list.children].flatMap((item) => taskOf(item) ?? [])

export const readList: ReadElement = (element, read) => {
  const List = element.localName === 'ol' ? 'ol' : 'ul'
  const start = Number(element.getAttribute('start') || 1)
  return (
    <List
      className={[...element.children].some(boxOf) ? 'contains-task-list' : undefined}
      start={start === 1 ? undefined : start}
    >
      {read(element.children)}
    </List>
  )
}

export const readListItem: ReadElement = (element, read) => {
  const task = taskOf(element)
  if (!task) return <li>{read(element.childNodes, { hasTags: false })}</li>
  const nodes = [...element.childNodes]
  const text = nodes.filter((node) => !isList(node))
  return (
    <TaskListItem
      task={task}
      label={text
        .map((node) => node.textContent)
        .join('')
        .trim()}
      lists={read(nodes.filter(isList))}
    >
      {read(text, { hasTags: true })}
    </TaskListItem>
  )
}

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
