import { useEffect, useEffectEvent, useState } from 'react'
import { tabStorage } from '../../platform/deviceStorage.ts'
import { downloadByLink } from '../../stores/files/openOrDownload.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { useUninstallApp } from '../installationMutations.ts'
import { saveExportFile } from './saveExportFile.ts'

/** Others who sign in in this tab would be refused. */
const keyOf = (appId: string) => `quenzo:awaited-export ${RootStore.Get(UserStore).id} ${appId}`

/** Remembers in this tab that an App's data is on its way. The service has deleted it by then. */
export const awaitExport = (appId: string, installationId: string) =>
  tabStorage.set(keyOf(appId), installationId)

export const forgetExport = (appId: string) => tabStorage.remove(keyOf(appId))

/** Asks once more for the data of an App that is gone, if the page was reloaded before it arrived. */
export function useAwaitedExport(appId: string, isGone: boolean) {
  const { mutateAsync } = useUninstallApp()
  const [installationId] = useState(() => tabStorage.get(keyOf(appId)))

  const save = useEffectEvent(async () => {
    // People may have removed the App in another way since.
    if (!installationId || !tabStorage.get(keyOf(appId))) return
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
