import { observer } from 'mobx-react-lite'
import { userSettings } from '../../stores/user/userSettings.ts'
import { ImportPrompt } from '../../transfer/import/ImportPrompt.tsx'
import { NoticeHost } from '../../ui/overlays/notices/NoticeHost.tsx'
import { NoticesHidden } from '../../ui/overlays/notices/NoticesHidden.ts'

/** The notices above every page, unless the user has hidden them. */
export const Notices = observer(function Notices() {
  const settings = userSettings.value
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
