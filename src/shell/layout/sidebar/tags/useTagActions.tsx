import { useNavigate } from 'react-router'
import { QuenzoStore } from '../../../../stores/notes/QuenzoStore.ts'
import { runWithToast } from '../../../../stores/notes/runWithToast.ts'
import { RootStore } from '../../../../stores/RootStore.ts'
import { whenOverlaysIdle } from '../../../../ui/controls/back/OverlayBackManager.ts'
import { type Move, moveRow } from '../../../../ui/rows/rowOrder.ts'
import { reloadTagList } from './reloadTagList.ts'
import { showRenameTagDialog } from './showRenameTagDialog.tsx'
import { showTagEmojiPicker } from './showTagEmojiPicker.tsx'
import { useDeleteTag, useRenameTag, useReorderTags, useSetTagIcon } from './tagMutations.ts'
import { branchIds, inNewOrder } from './tagRows.ts'

/** Says how a change of the tags ended, and shows them as they are then. */
async function settle(change: Promise<unknown>) {
  await runWithToast(change.then(() => true))
  await reloadTagList()
}

/** What people do with their tags. */
export function useTagActions() {
  const navigate = useNavigate()
  const { mutateAsync: rename } = useRenameTag()
  const { mutateAsync: remove } = useDeleteTag()
  const { mutateAsync: setIcon } = useSetTagIcon()
  const { mutateAsync: reorder } = useReorderTags()

  /** A tag that has changed its name, or is gone, has no notes to show any more. */
  async function showAll() {
    await whenOverlaysIdle()
    navigate('/all')
  }

  return {
    async reorder(move: Move) {
      const { tagList } = RootStore.Get(QuenzoStore)
      const tags = tagList.value
      if (!tags) return
      // With the tags that a search hides: the service numbers those that it is told, and the rest would mix in.
      const ids = moveRow(branchIds(tags.listTags, move.key), move)
      // Until the service has answered, the tag would jump back to its old place.
      tagList.setValue({ ...tags, listTags: inNewOrder(tags.listTags, ids) })
      await settle(reorder({ ids }))
    },
    chooseIcon: (id: string) => showTagEmojiPicker((icon) => settle(setIcon({ id, icon }))),
    rename: (id: string, name: string) =>
      showRenameTagDialog({
        defaultValue: name,
        async onSave(newName) {
          await settle(rename({ id, newName }))
          void showAll()
        },
      }),
    async remove(id: string) {
      await settle(remove({ id }))
      await showAll()
    },
  }
}

export type TagActions = ReturnType<typeof useTagActions>
