import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { desktopShell } from '../../platform/desktopShell.ts'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AppFailure } from '../page/AppFailure.tsx'
import { FloatingCustomView } from './FloatingCustomView.tsx'
import { useToolbarViews } from './toolbarViews.ts'
import { useAppRequests } from './useAppRequests.ts'

const closeWindow = () => void desktopShell()?.controlExtensionWindow?.('close')

/** A toolbar App in a system window of the desktop application. */
export function DesktopAppWindowPage() {
  const key = useSearchParams()[0].get('key')
  useEffect(() => {
    // The desktop application's own styles use this.
    const { dataset } = document.documentElement
    dataset.quenzoDesktopAppWindow = 'true'
    return () => {
      delete dataset.quenzoDesktopAppWindow
    }
  }, [])
  return (
    <main className="relative h-dvh overflow-clip bg-background text-foreground">
      {key ? <OwnWindow appKey={key} /> : <LoadingIcon size={24} className="h-full w-full" />}
    </main>
  )
}

function OwnWindow({ appKey }: { appKey: string }) {
  const { t } = useTranslation()
  const { data: apps, isLoadingError } = useAppContributions('app/toolbar')
  const item = apps?.find(({ key, enabled }) => key === appKey && enabled)
  useAppRequests(useToolbarViews())

  // The App may be disabled or removed while it is open.
  const isGone = apps !== undefined && !item
  useEffect(() => {
    if (isGone) closeWindow()
  }, [isGone])

  if (isGone || isLoadingError) return <AppFailure text={t('extension-app-ui-load-error')} />
  if (!item) return <LoadingIcon size={24} className="h-full w-full" />
  return (
    <FloatingCustomView
      item={item}
      nativeWindow
      onClose={closeWindow}
      onViewStateChange={({ playing, label }) =>
        desktopShell()?.setExtensionWindowState?.({ playing, label })
      }
    />
  )
}
