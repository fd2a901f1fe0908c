import { observer } from 'mobx-react-lite'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ImportPrompt } from '../../transfer/import/ImportPrompt.tsx'
import { NoticeHost } from '../../ui/overlays/notices/NoticeHost.tsx'
import { NoticesHidden } from '../../ui/overlays/notices/NoticesHidden.ts'

/** The notices above every page, unless the user has hidden them. */
export const Notices = observer(function Notices() {
  const settings = RootStore.Get(QuenzoStore).config.value
  return (
    settings && (
      <NoticesHidden value={settings.isHiddenNotification === true}>
        <NoticeHost>
          <ImportPrompt />
        </NoticeHost>
      </NoticesHidden>
    )
  )
})
