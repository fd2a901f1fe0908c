import { useLocation, useNavigate } from 'react-router'
import { BaseStore } from '../../../../stores/frame/BaseStore.ts'
import { QuenzoStore } from '../../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../../stores/RootStore.ts'
import { listedTag } from '../../../../stores/tags/listedTag.ts'
import type { TagTreeNode } from '../../../../stores/tags/tagTree.ts'

/** Where the notes of a tag are. Its number changes with the tags before it; the path tells which tag is meant. */
export const tagAddress = ({ id, metadata: { path } }: TagTreeNode) =>
  `/all?tagId=${id}&tagPath=${encodeURIComponent(path)}`

/** The tag whose notes are on screen, and how to show those of another one. */
export function useTagNotes() {
  const { pathname, search } = useLocation()
  const navigate = useNavigate()
  return {
    shownPath: pathname === '/all' ? (listedTag('all', new URLSearchParams(search)) ?? '') : '',
    showNotes(tag: TagTreeNode) {
      const notes = RootStore.Get(QuenzoStore)
      RootStore.Get(BaseStore).currentRouter = notes.allTagRouter
      void notes.updateTagFilter(tag.id)
      navigate(tagAddress(tag), { replace: true })
    },
  }
}
