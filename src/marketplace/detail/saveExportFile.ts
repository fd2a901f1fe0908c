import { saveBlob } from '../../platform/saveBlob.ts'

/** Saves an App's exported data as a file. */
export function saveExportFile(content: unknown, appId: string) {
  const blob = new Blob([JSON.stringify(content, null, 2)], { type: 'application/json' })
  void saveBlob(blob, `${appId}-data.json`)
}
