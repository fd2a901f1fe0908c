import { Cursor, Feedback, PointerActivationConstraints, PreventSelection } from '@dnd-kit/dom'
import { DragDropProvider, DragOverlay, PointerSensor, useDraggable, useDroppable } from '@dnd-kit/react'
import { type ReactNode, type RefObject, useMemo } from 'react'
import type { useRowDrag } from './useRowDrag.ts'

export interface DragLayerProps extends Pick<ReturnType<typeof useRowDrag>, 'onDrag' | 'onDrop'> {
  /** Holds the rows, each with its key as `data-row`. */
  list: RefObject<HTMLElement | null>
  keys: readonly string[]
  /**
   * Rows with a handle are taken there, as soon as the pointer moves; others by a press that is held. A mouse takes
   * tiles as soon as it moves, and a finger holds them: it scrolls them too.
   */
  takenBy?: 'handle' | 'holding' | 'tile'
  /** What follows the pointer. */
  card: (key: string) => ReactNode
}

const { Delay, Distance } = PointerActivationConstraints

const atOnce = () => [new Distance({ value: 4 })]
const held = () => [new Delay({ value: 350, tolerance: 8 })]
// A row is taken by its link too, which the sensor would leave alone like any control.
const preventActivation = ({ target }: Event) =>
  target instanceof Element && target.closest('button:not([data-row-handle])') !== null

const sensors = {
  handle: [PointerSensor.configure({ activationConstraints: atOnce })],
  holding: [PointerSensor.configure({ activationConstraints: held, preventActivation })],
  tile: [
    PointerSensor.configure({
      activationConstraints: ({ pointerType }) => (pointerType === 'mouse' ? atOnce() : held()),
      preventActivation,
    }),
  ],
}

const plugins = [Cursor, Feedback, PreventSelection]

interface DraggableRowProps extends Pick<DragLayerProps, 'list' | 'takenBy'> {
  id: string
}

function DraggableRow({ id, list, takenBy }: DraggableRowProps) {
  const [element, handle] = useMemo(() => {
    const find = (selector: string) => ({
      get current() {
        return list.current?.querySelector(`[data-row="${CSS.escape(id)}"]${selector}`) ?? null
      },
    })
    return [find(''), takenBy === 'handle' ? find(' [data-row-handle]') : undefined]
  }, [id, list, takenBy])
  useDraggable({ id, element, handle })
  useDroppable({ id, element })
  return null
}

/** Lets people drag the rows of a list. It stands beside the list, which is there before this code has loaded. */
export function DragLayer({ list, keys, takenBy = 'holding', onDrag, onDrop, card }: DragLayerProps) {
  return (
    <DragDropProvider
      sensors={sensors[takenBy]}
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
        <DraggableRow key={key} id={key} list={list} takenBy={takenBy} />
      ))}
      <DragOverlay dropAnimation={null}>{(source) => card(String(source.id))}</DragOverlay>
    </DragDropProvider>
  )
}
