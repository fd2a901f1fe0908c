import { type MouseEvent, use } from 'react'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { navigate } from '../../../transport/navigate.ts'
import { NoteActions } from '../NoteActions.ts'

export function Tag({ path }: { path: string }) {
  const { areTagsInert } = use(NoteActions)
  const address = `/all?searchText=${encodeURIComponent(`#${path}`)}`
  const tag = <span className="quenzo-tag">{`#${path}`}</span>
  if (areTagsInert) return tag

  const open = (event: MouseEvent) => {
    event.stopPropagation()
    if (event.ctrlKey || event.metaKey || event.shiftKey) return
    event.preventDefault()
    navigate(address)
    // Where the list is on screen already, the address alone would not make it ask again.
    RootStore.Get(QuenzoStore).forceQuery += 1
  }
  return (
    <a className="note-tag" href={address} draggable={false} onClick={open}>
      {tag}
    </a>
  )
}
