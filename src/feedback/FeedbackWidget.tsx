import './feedback.css'
import { useState } from 'react'
import { tabStorage } from '../platform/deviceStorage.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { event } from '../transport/event.ts'
import { ControlTooltip } from '../ui/controls/floating/ControlTooltip.tsx'
import { BackAwareDropdown, DropdownMenuItem } from '../ui/controls/menus/DropdownMenu.tsx'
import { MenuItemLabel } from '../ui/controls/menus/MenuItemLabel.tsx'
import { Icon } from '../ui/icons/Icon.tsx'
import { BugIcon } from './FeedbackIcons.tsx'
import { ProblemDialog } from './reports/ProblemDialog.tsx'
import { ownControls } from './reports/pageTexts.ts'
import { TextPicker } from './reports/TextPicker.tsx'
import { TranslationDialog } from './reports/TranslationDialog.tsx'
import { forgetTranslation, keepTranslation, translationDraft } from './reports/translationDraft.ts'
import { describeTarget } from './reports/translationFeedback.ts'
import { useKept } from './useKept.ts'

/** Picking survives a reload of the tab: the text may be on another page. */
const pickingKey = 'quenzo.translation-feedback.active'

const dialog: { last: 'problem' | 'translation' | undefined } = { last: undefined }

/** Button for reporting problems and wrong translations. */
export function FeedbackWidget() {
  const { t } = useTranslation()
  const [isPicking, setPicking] = useState(() => tabStorage.get(pickingKey) === '1')
  const [openDialog, setOpenDialog] = useKept(dialog)
  const [target, setTarget] = useState(() => translationDraft().target)
  const closeDialog = () => setOpenDialog(undefined)

  function startPicking() {
    closeDialog()
    forgetTranslation()
    // Unmounts the dialog of the last pick.
    setTarget(undefined)
    setPicking(true)
    tabStorage.set(pickingKey, '1')
    // On phones the drawer covers the page.
    event.emit('close-sidebar')
  }

  function endPicking() {
    setPicking(false)
    tabStorage.remove(pickingKey)
  }

  function pick(element: Element) {
    endPicking()
    const picked = describeTarget(element)
    keepTranslation('', picked)
    setTarget(picked)
    setOpenDialog('translation')
  }

  /** Continues what has not been sent. */
  function reportTranslation() {
    const { content, target: picked } = translationDraft()
    if (!content || !picked) return startPicking()
    setTarget(picked)
    setOpenDialog('translation')
  }

  function reportProblem() {
    endPicking()
    setOpenDialog('problem')
  }

  return (
    <div {...ownControls}>
      <BackAwareDropdown
        side="top"
        align="end"
        trigger={
          <button
            type="button"
            className="feedback-button"
            aria-label={t('report-a-problem')}
            data-active={isPicking || undefined}
          >
            <BugIcon />
            <ControlTooltip side="top" delay={450}>
              {t('report-a-problem')}
            </ControlTooltip>
          </button>
        }
      >
        <DropdownMenuItem onClick={reportProblem}>
          <MenuItemLabel icon={<BugIcon />} label={t('report-a-problem')} />
        </DropdownMenuItem>
        <DropdownMenuItem onClick={reportTranslation}>
          <MenuItemLabel
            icon={<Icon icon="tabler:language" width={17} />}
            label={t('report-a-translation-error')}
          />
        </DropdownMenuItem>
      </BackAwareDropdown>
      {isPicking && <TextPicker onPick={pick} onCancel={endPicking} />}
      <ProblemDialog isOpen={openDialog === 'problem'} onClose={closeDialog} />
      {target && (
        <TranslationDialog
          isOpen={openDialog === 'translation'}
          onClose={closeDialog}
          target={target}
          onPickAnother={startPicking}
        />
      )}
    </div>
  )
}
