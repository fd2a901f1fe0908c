import { useEffect, useEffectEvent, useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { downloadByLink } from '../../stores/files/openOrDownload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { useUninstallApp } from '../installationMutations.ts'
import { saveExportFile } from './saveExportFile.ts'

/** Others who sign in on this device would be refused. */
const keyOf = (appId: string) => `quenzo:awaited-export ${RootStore.Get(UserStore).id} ${appId}`

/** Remembers that an App's data is on its way, also if the tab is closed. The service has deleted it by then. */
export const awaitExport = (appId: string, installationId: string) =>
  deviceStorage.set(keyOf(appId), installationId)

export const forgetExport = (appId: string) => deviceStorage.remove(keyOf(appId))

/** Asks once more for the data of an App that is gone, if it may not have arrived. */
export function useAwaitedExport(appId: string, isGone: boolean) {
  const { t } = useTranslation()
  const { mutateAsync } = useUninstallApp({ isQuiet: true })
  const [installationId] = useState(() => deviceStorage.get(keyOf(appId)))

  const save = useEffectEvent(async () => {
    // People may have removed the App in another way since, or installed and removed it once more.
    if (!installationId || deviceStorage.get(keyOf(appId)) !== installationId) return
    try {
      const { export: content, exportFile } = await mutateAsync({ installationId, mode: 'export-delete' })
      if (content !== undefined) {
        saveExportFile(content, appId)
        forgetExport(appId)
      }
      // Most people have it already, and a page doesn't learn how a download ended.
      if (exportFile) {
        const download = () => downloadByLink(exportFile)
        RootStore.Get(ToastPlugin).success(t('marketplace-data-still-here'), download, 'download')
      }
    } catch (error) {
      // After a day, the service has it no more.
      if (errorCode(error) === 'NOT_FOUND') forgetExport(appId)
    }
  })

  useEffect(() => {
    if (isGone) void save()
  }, [isGone])
}
