import type { Operation, SlateEditor, TElement } from 'platejs'

interface Transforms {
  apply: (operation: Operation) => void
  undo: () => void
  redo: () => void
}

/**
 * Each new number in a list changes the next one. The framework does that by recursion, which exceeds the stack in a list of
 * 1,000 items, and undo then stops halfway.
 */
export function numberInTurn(editor: SlateEditor, { apply, undo, redo }: Transforms): Transforms {
  let queue: Operation[] | undefined
  let isRestoring = false
  const applyQueued = (queued: Operation[]) => {
    for (const operation of queued) if (!isApplied(editor, operation)) apply(operation)
  }
  // The steps of undo contain the numbers. Computing them at each step takes many seconds.
  const restore = (run: () => void) => () => {
    isRestoring = true
    try {
      run()
    } finally {
      isRestoring = false
    }
  }
  return {
    undo: restore(undo),
    redo: restore(redo),
    apply: (operation) => {
      if (queue && isNumber(operation)) {
        if (!isRestoring) queue.push(operation)
        return
      }
      if (queue) return apply(operation)
      const queued: Operation[] = []
      queue = queued
      try {
        apply(operation)
        if (queued.length > 0) editor.tf.withoutNormalizing(() => applyQueued(queued))
      } finally {
        queue = undefined
      }
    },
  }
}

const isNumber = (operation: Operation) =>
  operation.type === 'set_node' &&
  ('listStart' in operation.newProperties || 'listStart' in operation.properties)

/** Both halves of a divided item ask for the same numbers. */
const isApplied = (editor: SlateEditor, operation: Operation) =>
  operation.type === 'set_node' &&
  editor.api.node<TElement>(operation.path)?.[0].listStart === operation.newProperties.listStart
