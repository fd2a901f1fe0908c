import { type ComponentProps, type CSSProperties, type ReactNode, use } from 'react'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { NoteActions } from '../NoteActions.ts'
import { alignmentOf } from '../render/allowedElements.ts'
import type { ElementRenderer } from '../render/elementRenderer.ts'

export const renderList: ElementRenderer = (element, render) => {
  const List = element.localName === 'ol' ? 'ol' : 'ul'
  const start = Number(element.getAttribute('start') || 1)
  const digits = List === 'ol' ? String(start + element.children.length - 1).length : 1
  return (
    <List
      dir={element.dir || undefined}
      className={[...element.children].some(checkboxOf) ? 'contains-task-list' : undefined}
      start={start === 1 ? undefined : start}
      // The edge of a card would cut off long numbers.
      style={digits > 1 ? { paddingInlineStart: `calc(1.5em + ${digits - 1}ch)` } : undefined}
    >
      {render(element.children)}
    </List>
  )
}

export const renderListItem: ElementRenderer = (element, render) => {
  const task = taskOf(element)
  const textAlign = alignmentOf(element)
  const style = textAlign && { textAlign }
  const { arabic } = element.dataset
  if (!task)
    return (
      <li style={style} data-arabic={arabic}>
        {render(element.childNodes, { hasTags: false })}
      </li>
    )
  const nodes = [...element.childNodes]
  const text = nodes.filter((node) => !isList(node))
  return (
    <TaskListItem
      task={task}
      style={style}
      arabic={arabic}
      label={text
        .map((node) => node.textContent)
        .join('')
        .trim()}
      lists={render(nodes.filter(isList))}
    >
      {render(text, { hasTags: true })}
    </TaskListItem>
  )
}

interface TaskListItemProps {
  task: Task
  style?: CSSProperties
  /** As `arabicWords` finds it. */
  arabic?: string
  label: string
  /** Nested lists. */
  lists: ReactNode
  children: ReactNode
}

export function TaskListItem({ task, style, arabic, label, lists, children }: TaskListItemProps) {
  const { setTasks } = use(NoteActions)
  const state = stateOf(task)
  return (
    <li className="task-list-item" style={style} data-checked={state === true || undefined}>
      <RoundCheckbox
        checked={state}
        aria-label={label}
        readOnly={!setTasks}
        aria-readonly={!setTasks}
        onClick={stopPropagation}
        onChange={() => setTasks?.(linesOf(task), state !== true, state === 'indeterminate')}
      />
      {/* biome-ignore lint/a11y: not a control, it only keeps clicks next to the checkbox from opening the note */}
      <div className="task-text" data-arabic={arabic} onClick={stopPropagation}>
        {children}
      </div>
      {lists}
    </li>
  )
}

interface RoundCheckboxProps extends Omit<ComponentProps<'input'>, 'checked'> {
  checked: TaskState
}

export const RoundCheckbox = ({ checked, ...rest }: RoundCheckboxProps) => (
  <input
    type="checkbox"
    className="task-box"
    checked={checked === true}
    // There is no HTML attribute for it.
    ref={(checkbox) => {
      if (checkbox) checkbox.indeterminate = checked === 'indeterminate'
    }}
    {...rest}
  />
)

interface Task {
  /** Line number in the Markdown, starting at 1. */
  line: number
  isChecked: boolean
  subtasks: Task[]
}

type TaskState = boolean | 'indeterminate'

const withSubtasks = (task: Task): Task[] => [task, ...task.subtasks.flatMap(withSubtasks)]

/** The state of a task with subtasks follows from theirs. */
function stateOf({ isChecked, subtasks }: Task): TaskState {
  const all = subtasks.flatMap(withSubtasks)
  if (all.length === 0) return isChecked
  const done = all.filter((task) => task.isChecked).length
  return done === all.length || (done > 0 && 'indeterminate')
}

/** A click on a task also changes its subtasks. */
const linesOf = (task: Task): number[] => withSubtasks(task).map(({ line }) => line)

const isList = (node: Node) => node instanceof HTMLElement && /^[uo]l$/.test(node.localName)

/** The checkbox of a list item. In loose lists it is inside a paragraph. */
const checkboxOf = (item: Element) =>
  item.querySelector<HTMLElement>(
    ':scope > [data-line]:first-child, :scope > p:first-child > [data-line]:first-child',
  )

function taskOf(item: Element): Task | undefined {
  const checkbox = checkboxOf(item)
  if (!checkbox) return undefined
  return {
    line: Number(checkbox.dataset.line),
    isChecked: checkbox.hasAttribute('checked'),
    subtasks: [...item.children].filter(isList).flatMap(tasksOf),
  }
}

const tasksOf = (list: Element): Task[] => [...list.children].flatMap((item) => taskOf(item) ?? [])
