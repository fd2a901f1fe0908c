import { saveBlob } from '../../platform/saveBlob.ts'

/** Saves what an App had stored. */
export function saveExportFile(content: unknown, appId: string) {
  const blob = new Blob([JSON.stringify(content, null, 2)], { type: 'application/json' })
  void saveBlob(blob, `${appId}-data.json`)
}
