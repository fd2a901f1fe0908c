import './selection.css'
import { observer } from 'mobx-react-lite'
import { type ComponentProps, type ReactNode, useEffect } from 'react'
import { useLocation } from 'react-router'
import { commandsFor, type NoteCommand } from '../../notes/commands/noteCommands.tsx'
import { purgeNotes, toggleArchived, trashNotes } from '../../notes/commands/noteEdits.ts'
import { selectedNotes } from '../../notes/commands/selectNotes.ts'
import { noteListKeyOf } from '../../stores/frame/noteListPaths.ts'
import { listFilter } from '../../stores/notes/listFilter.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { overlayBackManager } from '../../ui/controls/back/OverlayBackManager.ts'
import { useOverlayKeys } from '../../ui/controls/back/useModal.ts'
import { usePageStep } from '../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { changeSelected, deleteSelected } from './changeSelected.tsx'

/** The bar with the actions for all selected notes. */
export const QuenzoMultiSelectPop = observer(function QuenzoMultiSelectPop() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const store = RootStore.Get(QuenzoStore)
  const list = noteListKeyOf(pathname, new URLSearchParams(search))

  const filter = listFilter.get()

  // A selection ends with its list: in the trash, the same button deletes for good.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the list changes
  useEffect(() => () => store.onMultiSelectRest(), [pathname, search, filter])
  useOverlayKeys(
    store.isMultiSelectMode,
    () => overlayBackManager.isForPage,
    ({ key }) => key === 'Escape' && store.onMultiSelectRest(),
  )
  usePageStep(store.isMultiSelectMode, () => store.onMultiSelectRest())
  if (!store.isMultiSelectMode) return null

  const isTrash = list === 'trash'
  // The trash, like any other list, can also archive notes. Nobody else can read them any more.
  const sharing = isTrash && { isShare: false, publishedAt: undefined }
  const asListed = { isArchived: list === 'archived', isRecycle: false, ...sharing }
  const run = (command: NoteCommand) =>
    command.run(
      selectedNotes().map((note) => ({ ...note, ...asListed })),
      changeSelected,
    )

  const remove = () => {
    const count = store.curMultiSelectIds.length
    return showTipsDialog({
      title: isTrash
        ? t('label-and-value', { label: t('delete-permanently'), value: t('notes-count', { count }) })
        : t('confirm-to-delete'),
      content: isTrash ? t('purge-notes-confirm') : t('delete-notes-move-to-trash', { count }),
      async onConfirm() {
        const notes = selectedNotes()
        const deleted = await (isTrash ? purgeNotes : trashNotes)(notes, deleteSelected)
        // Keeps the question open for another try.
        if (deleted.length < notes.length) throw new Error('Some notes could not be deleted')
      },
    })
  }

  // The question before deleting names a number, which must not grow behind it.
  const whenLoaded = { disabled: store.isSelectingAll }
  // A double click would stop what it has begun.
  const whileSelecting = {
    'aria-pressed': store.isSelectingAll,
    'data-about': store.isSelectingAll ? 'stopping' : 'selecting',
  }
  return (
    <section className="select-bar" aria-label={t('multiple-select')}>
      <span role="status" aria-busy={store.isSelectingAll} className="px-2 text-muted text-sm tabular-nums">
        {store.curMultiSelectIds.length}
      </span>
      {isTrash && (
        <BarButton
          icon="tabler:restore"
          label={t('recovery')}
          {...whenLoaded}
          onClick={() => toggleArchived(selectedNotes(), changeSelected)}
        />
      )}
      {commandsFor('selection').map((command) => (
        <BarButton
          key={command.name}
          icon={command.icon}
          label={command.label(asListed, t)}
          {...(command.name === 'selectAll' ? whileSelecting : whenLoaded)}
          onClick={() => run(command)}
        />
      ))}
      <BarButton
        icon="mingcute:delete-2-line"
        label={t('delete')}
        className="text-danger"
        {...whenLoaded}
        onClick={remove}
      />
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

interface BarButtonProps extends ComponentProps<typeof Button> {
  icon: string
  /** Only the icon shows in narrow windows. */
  label: ReactNode
}

const BarButton = ({ icon, label, ...button }: BarButtonProps) => (
  <Button
    size="sm"
    variant="ghost"
    startContent={<Icon icon={icon} width={18} animationTrigger="hover" />}
    {...button}
  >
    <span className="max-md:sr-only">{label}</span>
  </Button>
)
