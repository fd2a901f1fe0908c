import { useEffect, useEffectEvent, useState } from 'react'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { downloadByLink } from '../../stores/files/openOrDownload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { useUninstallApp } from '../installationMutations.ts'
import { saveExportFile } from './saveExportFile.ts'

/** Others who sign in on this device would be refused. */
const keyOf = (appId: string) => `quenzo:awaited-export ${RootStore.Get(UserStore).id} ${appId}`

/** Remembers that an App's data is on its way, also if the tab is closed. The service has deleted it by then. */
export const awaitExport = (appId: string, installationId: string) =>
  deviceStorage.set(keyOf(appId), installationId)

export const forgetExport = (appId: string) => deviceStorage.remove(keyOf(appId))

/** Asks once more for the data of an App that is gone, if the page was left before it arrived. */
export function useAwaitedExport(appId: string, isGone: boolean) {
  const { mutateAsync } = useUninstallApp()
  const [installationId] = useState(() => deviceStorage.get(keyOf(appId)))

  const save = useEffectEvent(async () => {
    // People may have removed the App in another way since.
    if (!installationId || !deviceStorage.get(keyOf(appId))) return
    try {
      const answer = await mutateAsync({ installationId, mode: 'export-delete' })
      if (answer.export !== undefined) saveExportFile(answer.export, appId)
      if (answer.exportFile) downloadByLink(answer.exportFile)
      forgetExport(appId)
    } catch (error) {
      // After a day, the service has it no more.
      if (errorCode(error) === 'NOT_FOUND') forgetExport(appId)
    }
  })

  useEffect(() => {
    if (isGone) void save()
  }, [isGone])
}
