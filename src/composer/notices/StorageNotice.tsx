import { observer } from 'mobx-react-lite'
import { noteDrafts } from '../../stores/unsent/noteDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ComposerNotice } from './ComposerNotice.tsx'

/** Warns that unsent words are lost with the page, because the device does not store them. */
export const StorageNotice = observer(function StorageNotice() {
  const { t } = useTranslation()
  return noteDrafts.hasUnstoredText() && <ComposerNotice text={t('device-stores-no-drafts')} />
})
