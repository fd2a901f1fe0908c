import { Cursor, Feedback, PointerActivationConstraints, PreventSelection } from '@dnd-kit/dom'
import { DragDropProvider, DragOverlay, PointerSensor, useDraggable, useDroppable } from '@dnd-kit/react'
import { type ReactNode, type RefObject, useCallback, useInsertionEffect, useMemo, useRef } from 'react'
import type { useRowDrag } from './useRowDrag.ts'

export interface DragLayerProps extends Pick<ReturnType<typeof useRowDrag>, 'onDrag' | 'onDrop'> {
  /** The element around the rows, which carry the `rowProps` of `useRowDrag`. */
  list: RefObject<HTMLElement | null>
  keys: readonly string[]
  /**
   * What starts a drag: moving the handle, a long press on the row, or for tiles moving with the mouse and a long press
   * on touch screens, where moving scrolls.
   */
  activation?: 'handle' | 'long-press' | 'tile'
  /** The preview under the pointer. */
  card: (key: string) => ReactNode
}

const { Delay, Distance } = PointerActivationConstraints

const afterMove = () => [new Distance({ value: 4 })]
const afterLongPress = () => [new Delay({ value: 350, tolerance: 8 })]
// By default the sensor ignores all interactive elements, but a row's link must start a drag.
const preventActivation = ({ target }: Event) =>
  target instanceof Element && target.closest('button:not([data-row-handle])') !== null

const sensors = {
  handle: [PointerSensor.configure({ activationConstraints: afterMove })],
  'long-press': [PointerSensor.configure({ activationConstraints: afterLongPress, preventActivation })],
  tile: [
    PointerSensor.configure({
      activationConstraints: ({ pointerType }) => (pointerType === 'mouse' ? afterMove() : afterLongPress()),
      preventActivation,
    }),
  ],
}

const plugins = [Cursor, Feedback, PreventSelection]

const readRows = (list: HTMLElement | null) =>
  new Map(
    Array.from(list?.querySelectorAll<HTMLElement>('[data-sortable-row]') ?? [], (row) => [
      row.dataset.sortableRow,
      row,
    ]),
  )

/** Finds rows by key. All are read at once: searching the list for each would take seconds with thousands of rows. */
function useRowElements(list: DragLayerProps['list']) {
  const rows = useRef<Map<string | undefined, HTMLElement>>(undefined)
  // The list was rendered too. Its new rows are in the document when the layout effects run, and not before.
  useInsertionEffect(() => {
    rows.current = undefined
  })
  return useCallback(
    (key: string) => {
      rows.current ??= readRows(list.current)
      return rows.current.get(key) ?? null
    },
    [list],
  )
}

interface DraggableRowProps extends Pick<DragLayerProps, 'activation'> {
  id: string
  find: (id: string) => HTMLElement | null
}

function DraggableRow({ id, find, activation }: DraggableRowProps) {
  const [element, handle] = useMemo(() => {
    const row = {
      get current() {
        return find(id)
      },
    }
    const rowHandle = {
      get current() {
        return find(id)?.querySelector('[data-row-handle]') ?? null
      },
    }
    return [row, activation === 'handle' ? rowHandle : undefined]
  }, [id, find, activation])
  useDraggable({ id, element, handle })
  useDroppable({ id, element })
  return null
}

/** Makes the rows of a list draggable. Rendered beside the list, which is on screen before this code has loaded. */
export function DragLayer({ list, keys, activation = 'long-press', onDrag, onDrop, card }: DragLayerProps) {
  const find = useRowElements(list)
  return (
    <DragDropProvider
      sensors={sensors[activation]}
      plugins={plugins}
      onDragStart={({ operation: { source } }) => onDrag(source ? { key: String(source.id) } : undefined)}
      onDragOver={({ operation: { source, target } }) =>
        source && onDrag({ key: String(source.id), over: target ? String(target.id) : undefined })
      }
      onDragEnd={({ canceled, operation: { source, target } }) => {
        onDrag(undefined)
        if (!canceled && source && target) onDrop(String(source.id), String(target.id))
      }}
    >
      {keys.map((key) => (
        <DraggableRow key={key} id={key} find={find} activation={activation} />
      ))}
      <DragOverlay dropAnimation={null}>{(source) => card(String(source.id))}</DragOverlay>
    </DragDropProvider>
  )
}
