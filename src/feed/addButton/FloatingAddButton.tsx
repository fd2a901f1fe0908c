import { observer } from 'mobx-react-lite'
import { useMemo, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { focusOverlayEditor } from '../../editor/focusLastEditor.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { IconlyFlatIcon } from '../../shell/icons/IconlyFlatIcon.tsx'
import { QuenzoStore } from '../../startup/stores/notes/QuenzoStore.ts'
import { RootStore } from '../../startup/stores/RootStore.ts'
import { ShowEditQuenzoModel } from '../dialogs/ShowEditQuenzoModel.tsx'
import { placeFromStored, toStored } from './buttonPlace.ts'
import { saveButtonPlace } from './saveButtonPlace.ts'
import { useButtonDrag } from './useButtonDrag.ts'
import './addButton.css'

const windowSize = () => ({ width: window.innerWidth, height: window.innerHeight })

/** Opens a dialog to write a new note. On wide screens people put the button where they like it. */
export const FloatingAddButton = observer(function FloatingAddButton() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const stored = RootStore.Get(QuenzoStore).config.value?.floatingAddButtonPosition
  const place = useMemo(() => (isWide ? placeFromStored(stored, windowSize()) : undefined), [isWide, stored])
  const { held, isClick, handlers } = useButtonDrag(place, (dropped) => {
    void saveButtonPlace(toStored(dropped, windowSize()))
  })
  const keyboardOpener = useRef<HTMLInputElement>(null)

  const write = () => {
    if (!isClick()) return
    ShowEditQuenzoModel('2xl', 'create', undefined, true)
    // A phone's keyboard rises only for a field that gets the focus in the press itself.
    if (!isWide) keyboardOpener.current?.focus({ preventScroll: true })
    focusOverlayEditor()
  }
  const shown = held ?? place
  return (
    <>
      <button
        type="button"
        className="add-button"
        style={shown && { insetInlineStart: shown.x, insetBlockStart: shown.y }}
        data-held={held ? true : undefined}
        aria-label={t('new-note')}
        title={t(isWide ? 'new-note-or-move' : 'new-note')}
        onClick={write}
        onContextMenu={(event) => event.preventDefault()}
        {...handlers}
      >
        <IconlyFlatIcon name={held ? 'move' : 'add'} width={26} />
      </button>
      {!isWide && <input ref={keyboardOpener} className="keyboard-opener" tabIndex={-1} aria-hidden="true" />}
    </>
  )
})
