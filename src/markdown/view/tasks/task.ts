/** A task of a note, as its text has it. */
export interface Task {
  /** The number of its line, from 1. */
  line: number
  isChecked: boolean
  subtasks: Task[]
}

export type TaskState = boolean | 'indeterminate'

const withSubtasks = (task: Task): Task[] => [task, ...task.subtasks.flatMap(withSubtasks)]

/** A task with others below it is as done as they are. */
export function stateOf({ isChecked, subtasks }: Task): TaskState {
  const others = subtasks.flatMap(withSubtasks)
  if (others.length === 0) return isChecked
  const done = others.filter((task) => task.isChecked).length
  return done === others.length || (done > 0 && 'indeterminate')
}

/** The lines that a click on a task changes. */
export const linesOf = (task: Task): number[] => withSubtasks(task).map(({ line }) => line)
