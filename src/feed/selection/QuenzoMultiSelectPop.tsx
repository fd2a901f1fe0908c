import './selection.css'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { writeHashtag } from '../../contracts/tags/hashtags/noteHashtags.ts'
import { listFilter } from '../../notes/view/listFilter.ts'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApiClient } from '../../transport/api.tsx'
import { isNotFound } from '../../transport/isNotFound.ts'
import { inTurn } from '../../transport/notes/inTurn.ts'
import { useInvalidateNotes } from '../../transport/notes/noteMutations.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showRenameTagDialog } from '../../ui/overlays/dialogs/renameTagDialog.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { changeSelected } from './changeNotes.tsx'

/** A note that was deleted elsewhere needs no deletion. */
const unlessGone = (deletion: Promise<unknown>) =>
  deletion.catch((error) => {
    if (!isNotFound(error)) throw error
  })

/** The bar with the actions for all selected notes. */
export const QuenzoMultiSelectPop = observer(function QuenzoMultiSelectPop() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const store = RootStore.Get(QuenzoStore)
  const { note } = useApiClient()
  const reload = useInvalidateNotes(true)
  const list = noteListKeyOf(pathname, new URLSearchParams(search))

  const filter = listFilter.get()

  // A selection ends with its list: in the trash, the same button deletes for good.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the list changes
  useEffect(() => () => store.onMultiSelectRest(), [pathname, search, filter])
  if (!store.isMultiSelectMode) return null

  const isArchive = list === 'archived'
  const isTrash = list === 'trash'
  const archive = () =>
    changeSelected((id) => note.archive.mutate({ id, archived: !isArchive }), reload).catch(() => {})

  async function addTag(id: string, path: string) {
    const { content, version, tagPaths } = await note.get.query({ id })
    if (tagPaths.includes(path)) return
    const tagged = `${content.trimEnd()}\n\n${writeHashtag(path)}`
    await note.update.mutate({ id, baseVersion: version, content: tagged })
  }
  const chooseTag = () =>
    showRenameTagDialog({
      type: 'select',
      defaultValue: '',
      onSave: (path) => changeSelected((id) => inTurn(id, () => addTag(id, path)), reload),
    })

  const remove = () =>
    showTipsDialog({
      title: t('confirm-to-delete'),
      content: isTrash
        ? t('purge-notes-confirm')
        : `${store.curMultiSelectIds.length} ${t('notes')} ${t('delete-move-to-trash-many')}`,
      onConfirm: () =>
        changeSelected(
          (id) => unlessGone(isTrash ? note.purge.mutate({ id }) : note.trash.mutate({ id })),
          reload,
        ),
    })

  return (
    <section className="select-bar" aria-label={t('multiple-select')}>
      <span role="status" className="px-2 text-muted text-sm tabular-nums">
        {store.curMultiSelectIds.length}
      </span>
      <Button
        size="sm"
        variant="ghost"
        startContent={<Icon icon="eva:archive-outline" width={18} animationTrigger="hover" />}
        onClick={() => void archive()}
      >
        {t(isArchive ? 'recovery' : 'archive')}
      </Button>
      <Button
        size="sm"
        variant="ghost"
        startContent={<Icon icon="solar:tag-outline" width={18} animationTrigger="hover" />}
        onClick={chooseTag}
      >
        {t('add-tag')}
      </Button>
      <Button
        size="sm"
        variant="ghost"
        className="text-danger"
        startContent={<Icon icon="mingcute:delete-2-line" width={18} animationTrigger="hover" />}
        onClick={remove}
      >
        {t('delete')}
      </Button>
      <IconButton
        tooltip="close"
        tooltipSide="top"
        icon="material-symbols:close"
        containerSize={36}
        onClick={() => store.onMultiSelectRest()}
      />
    </section>
  )
})
