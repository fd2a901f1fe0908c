import { useMutation, useQueryClient } from '@tanstack/react-query'
import { DialogStore } from '../../../stores/DialogStore.ts'
import { currentNoteListKey } from '../../../stores/frame/noteListPaths.ts'
import { listFilter } from '../../../stores/notes/listFilter.ts'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { reloadAllNotes } from '../../../stores/notes/reloadAllNotes.ts'
import { succeedsWithToast } from '../../../stores/notes/runWithToast.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { listedTag } from '../../../stores/tags/listedTag.ts'
import { translations } from '../../../texts/translations.ts'
import { useApi } from '../../../transport/api.tsx'
import { deletion } from '../../../transport/deletion.ts'
import { event } from '../../../transport/event.ts'
import { unlessGone } from '../../../transport/isNotFound.ts'
import { invalidateNotes } from '../../../transport/notes/noteListReload.ts'
import { optimistic } from '../../../transport/optimistic.ts'
import { usePageNavigate } from '../../../ui/controls/back/usePageNavigate.ts'
import { onDemand } from '../../../ui/onDemand.tsx'
import { askToConfirm } from '../../../ui/overlays/dialogs/askToConfirm.tsx'
import { showRenameTagDialog } from '../../../ui/overlays/dialogs/renameTagDialog.tsx'
import { type Move, moveRow } from '../../../ui/sortable/rowOrder.ts'
import { reloadTagList } from './reloadTagList.ts'
import { renameTagPaths } from './renameTagPaths.ts'
import { branchIds, inNewOrder } from './tagRows.ts'

/** Shows the outcome in a toast and refetches the tags. Resolves to whether the change succeeded. */
async function settle(change: Promise<unknown>): Promise<boolean> {
  const isDone = await succeedsWithToast(change)
  await reloadTagList()
  return isDone
}

/** Whether there is another tag of that name. */
function isTaken(id: string, newName: string): boolean {
  const tags = RootStore.Get(QuenzoStore).tagList.value?.falttenTags ?? []
  const renamed = tags.find(({ tagId }) => tagId === id)
  return tags.some((other) => other !== renamed && other.parent === renamed?.parent && other.name === newName)
}

/** Nobody could tell the notes of the two apart any more. */
function mayBeJoined(newName: string): Promise<boolean> {
  const { t } = translations
  const action = t('merge-tags')
  return askToConfirm({ title: action, content: t('merge-tags-question', { name: newName }), action })
}

function isShownTagGone(): boolean {
  const path = listedTag(currentNoteListKey(), new URLSearchParams(window.location.search))
  return path !== undefined && !RootStore.Get(QuenzoStore).tagList.value?.pathTags.includes(path)
}

/** Whether the lists are filtered by the former name of a tag. They would all be empty. */
function isFilterGone(): boolean {
  const paths = RootStore.Get(QuenzoStore).tagList.value?.pathTags ?? []
  return listFilter.get()?.tagPaths?.some((path) => !paths.includes(path)) ?? false
}

/** The tag whose menu is open. */
export interface MenuTag {
  id: string
  name: string
  path: string
}

export function useTagActions() {
  const navigate = usePageNavigate()
  const { mutateAsync: rename } = useRenameTag()
  const { mutateAsync: remove } = useDeleteTag()
  const { mutateAsync: setIcon } = useSetTagIcon()
  const { mutateAsync: reorder } = useReorderTags()

  /**
   * Then shows all notes: the address of a renamed or deleted tag lists none any more, so Back must not lead there either.
   * People who have gone to another page meanwhile, or select or write notes in a list that is still there, stay. So does
   * everybody if the service refuses the change. Resolves to whether it succeeded.
   */
  async function settleAndShowAll(change: Promise<unknown>) {
    const dialog = RootStore.Get(DialogStore)
    const { content } = dialog
    const { href } = window.location
    const isDone = await settle(change)
    if (isFilterGone()) listFilter.set(null)
    const isGone = isShownTagGone()
    const isBusy = RootStore.Get(QuenzoStore).isMultiSelectMode || dialog.content !== content
    const stays = window.location.href !== href || ((isBusy || !isDone) && !isGone)
    if (!stays) void navigate('/all', isGone ? { replace: true } : {})
    return isDone
  }

  const saveIcon = (id: string, icon: string) => settle(setIcon({ id, icon }))
  return {
    saveIcon,
    async reorder(move: Move) {
      const { tagList } = RootStore.Get(QuenzoStore)
      const tags = tagList.value
      if (!tags) return
      // Include siblings hidden by a search: the service numbers only the ids that it gets, and the others would mix in.
      const ids = moveRow(branchIds(tags.listTags, move.key), move)
      // Optimistic: otherwise the tag would jump back until the service has answered.
      tagList.setValue({ ...tags, listTags: inNewOrder(tags.listTags, ids) })
      await settle(reorder({ ids }))
    },
    chooseIcon: (id: string) => showTagEmojiPicker((icon) => saveIcon(id, icon)),
    rename: ({ id, name, path }: MenuTag) =>
      showRenameTagDialog({
        defaultValue: name,
        async onSave(newName) {
          const renaming = async () => {
            await rename({ id, newName })
            event.emit('tag:renamed', path, path.slice(0, path.lastIndexOf('/') + 1) + newName)
          }
          // Another device may have written a tag of that name since.
          await reloadTagList()
          if (!isTaken(id, newName)) return settleAndShowAll(renaming())
          // A tag that is joined to another one is gone when its change is sent again.
          return (await mayBeJoined(newName)) && settleAndShowAll(renaming().catch(unlessGone))
        },
      }),
    async remove(id: string, name: string) {
      const { t } = translations
      const action = t('delete-only-tag')
      const content = t('delete-tag-question', { name })
      if (!(await askToConfirm({ title: action, content, action }))) return
      await settleAndShowAll(remove({ id }))
    },
  }
}

export type TagActions = ReturnType<typeof useTagActions>

const TagEmojiPicker = onDemand(async () => (await import('./TagEmojiPicker.tsx')).TagEmojiPicker)

export const showTagEmojiPicker = (onPick: (emoji: string) => Promise<unknown>) =>
  DialogStore.show({
    title: 'Emoji',
    content: <TagEmojiPicker onPick={onPick} />,
  })

/** `settle` reports failures. */
const meta = { isQuiet: true }

/** Returns a function that refetches what a change of tags affects. A renamed tag changes the text of notes on every page. */
function useInvalidateTagData({ rewritesNotes = false } = {}) {
  const client = useQueryClient()
  return () => void (rewritesNotes ? reloadAllNotes : invalidateNotes)(client)
}

export function useRenameTag() {
  const { tag } = useApi()
  const client = useQueryClient()
  const options = optimistic(client, {
    change: ({ id, newName }: { id: string; newName: string }) => ({
      queries: [tag.tree.pathFilter()],
      apply: () =>
        client.setQueryData(tag.tree.queryKey(), (tags) => {
          const path = tags?.find((one) => one.id === id)?.path
          if (!path) return tags
          return renameTagPaths(tags, path, path.slice(0, path.lastIndexOf('/') + 1) + newName)
        }),
    }),
    onSettled: useInvalidateTagData({ rewritesNotes: true }),
  })
  return useMutation(tag.rename.mutationOptions({ meta, ...options }))
}

export const useDeleteTag = () =>
  useMutation({
    ...deletion(useApi().tag.delete.mutationOptions({ meta })),
    onSettled: useInvalidateTagData({ rewritesNotes: true }),
  })

export const useSetTagIcon = () =>
  useMutation(useApi().tag.setIcon.mutationOptions({ meta, onSettled: useInvalidateTagData() }))

export const useReorderTags = () =>
  useMutation(useApi().tag.reorder.mutationOptions({ meta, onSettled: useInvalidateTagData() }))
