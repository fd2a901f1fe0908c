/** What this needs of React's records of its components. */
interface Fiber {
  child: Fiber | null
  sibling: Fiber | null
  return: Fiber | null
  alternate: Fiber | null
  flags: number
  type: unknown
  stateNode: unknown
}

interface DevtoolsHook {
  supportsFiber: boolean
  inject: (renderer: unknown) => number
  onCommitFiberRoot: (id: number, root: { current: Fiber }, ...rest: unknown[]) => void
  onCommitFiberUnmount: () => void
}

declare global {
  var __REACT_DEVTOOLS_GLOBAL_HOOK__: DevtoolsHook | undefined
}

let drawn = new Set<string>()

/** For tests: the ids of all blocks in which a component has rendered since the last call. */
export function takeDrawnBlocks(): string[] {
  const ids = [...drawn]
  drawn = new Set()
  return ids
}

/** React reports each commit to its developer tools. This module must be imported before React. */
const hook = globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__
globalThis.__REACT_DEVTOOLS_GLOBAL_HOOK__ = {
  supportsFiber: true,
  inject: (renderer) => hook?.inject(renderer) ?? 1,
  onCommitFiberUnmount: () => {},
  ...hook,
  onCommitFiberRoot(id, root, ...rest) {
    hook?.onCommitFiberRoot(id, root, ...rest)
    collect(root.current)
  },
}

/** The flag of a component that has rendered. */
const performedWork = 1

function collect(fiber: Fiber) {
  const { alternate, child, flags, type } = fiber
  if (typeof type !== 'string' && (flags & performedWork) !== 0) {
    const block = blockOf(fiber)
    if (block) drawn.add(block)
  }
  // Children that did not render are shared with the last commit.
  if (alternate && alternate.child === child) return
  for (let next = child; next; next = next.sibling) collect(next)
}

/** The id of the block around a component, or of the one that it renders. */
function blockOf(fiber: Fiber): string | undefined {
  for (let around = fiber.return; around; around = around.return) {
    const id = idOf(around)
    if (id) return id
    if (around.stateNode instanceof Element && around.stateNode.matches('[data-slate-editor]')) break
  }
  return undefined
}

const idOf = ({ stateNode }: Fiber) =>
  stateNode instanceof HTMLElement ? stateNode.dataset.blockId : undefined
