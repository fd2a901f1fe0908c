import type { ReadElement } from '../reading/Reading.ts'
import { TaskListItem } from './TaskListItem.tsx'
import type { Task } from './task.ts'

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
