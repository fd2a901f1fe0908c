import { observable } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useId, useLayoutEffect, useRef } from 'react'
import { event } from '../transport/event.ts'
import { CreateComposer } from './CreateComposer.tsx'
import { StandInField } from './capture/StandInField.tsx'
import type { QuenzoEditorProps } from './QuenzoEditorProps.ts'

interface Turn {
  composer: string
  /** Set if its editor replaces that of another composer. */
  replacing?: { caret?: number }
}

/** The composer of this page that people write the next note in. */
const turn = observable.box<Turn | undefined>(undefined, { deep: false })

function take(next: Turn) {
  // The next editor begins with what the last one has reported.
  event.emit('editor:flush')
  turn.set(next)
}

/**
 * A composer of new notes. An App can show another one beside that of the list, and both have the same draft. Two editors would
 * overwrite each other's words, or send them twice. So only one of them has an editor, and the others show the draft until people
 * write there.
 */
export const NewNoteComposer = observer(function NewNoteComposer(props: Omit<QuenzoEditorProps, 'mode'>) {
  const { isInDialog, stayOnPage: isInApp } = props
  const id = useId()
  const field = useRef<HTMLTextAreaElement>(null)
  const current = turn.get()

  useLayoutEffect(() => {
    // An App must not take the editor from somebody who is writing.
    if (!isInApp) take({ composer: id })
    return () => {
      if (turn.get()?.composer === id) turn.set(undefined)
    }
  }, [id, isInApp])
  useLayoutEffect(() => {
    if (!turn.get()) take({ composer: id, replacing: {} })
  })

  if (!current || current.composer === id) {
    const { replacing } = current ?? {}
    const begun = replacing && { initialData: undefined, autoFocus: false, caret: replacing.caret }
    return <CreateComposer {...props} {...begun} />
  }
  // In a task of its own: browsers set the caret after the focus.
  const open = () =>
    setTimeout(() => {
      if (!field.current) return
      const { selectionStart, value } = field.current
      // The other editor may have more words than this field shows yet.
      const caret = selectionStart < value.length ? selectionStart : Infinity
      take({ composer: id, replacing: { caret } })
    })
  return <StandInField ref={field} isInDialog={isInDialog} takesFocus={false} onFocus={open} />
})
