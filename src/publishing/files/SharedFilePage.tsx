import './sharedFile.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { SharedFile } from '../../contracts/publishing/publicShare.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { useSession } from '../../transport/session/auth.ts'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SharedContents } from '../pages/SharedContents.tsx'
import { useShare } from '../pages/useShare.ts'
import { formatShareFileSize } from './formatShareFileSize.ts'
import { GradientPageBackground } from './GradientPageBackground.tsx'

/** Public page of a shared file, with preview and download. Needs no session. */
export function SharedFilePage() {
  const [, token = ''] = /^\/share\/file\/([^/]+)/.exec(window.location.pathname) ?? []
  const [initialPassword] = useState(() => new URLSearchParams(window.location.search).get('password') ?? '')
  const { resourceShare } = useApiClient()
  const share = useShare({
    token,
    initialPassword,
    load: (password) => resourceShare.publicDetail.mutate({ shareEncryptedUrl: token, password }),
  })
  // Visitors without a session have no settings.
  const isSignedIn = Boolean(useSession().data?.user)
  const settings = useQuery({ ...useApi().config.get.queryOptions(), enabled: isSignedIn }).data
  return (
    <UiKitProvider>
      <ThemeProvider forcedTheme="light">
        <GradientPageBackground
          look={String(settings?.customBackgroundUrl ?? '')}
          isStill={settings?.isCloseBackgroundAnimation === true}
        >
          <section className="shared-file-card">
            <SharedContents share={share}>{(file) => <FileCard file={file} />}</SharedContents>
          </section>
        </GradientPageBackground>
      </ThemeProvider>
    </UiKitProvider>
  )
}

function FileCard({ file: { name, size, mime, url } }: { file: SharedFile }) {
  const { t } = useTranslation()
  // Browsers can't show every image format, such as HEIC.
  const [isDrawable, setDrawable] = useState(mime.startsWith('image/'))
  useEffect(() => {
    document.title = `${name} · Quenzo Cloud`
  }, [name])
  return (
    <>
      {isDrawable ? (
        <img src={apiUrl(url)} alt={name} onError={() => setDrawable(false)} />
      ) : (
        <Icon icon="tabler:file" width={72} className="text-muted" />
      )}
      <h1>
        <bdi>{name}</bdi>
      </h1>
      <p>{formatShareFileSize(size)}</p>
      <a
        className="button"
        data-variant="primary"
        data-size="lg"
        href={apiUrl(`${url}&download=true`)}
        target="_blank"
        rel="noopener noreferrer"
      >
        <Icon icon="tabler:download" width={18} />
        {t('download')}
      </a>
    </>
  )
}
