import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { QuenzoEditor } from '../../../screens/editorPreload.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/Toast.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { loadScreenCode } from '../../../ui/controls/loadScreenCode.ts'

/** Loads the editor as soon as it is wanted. Without it nobody can send, so a failed attempt must not be the last. */
export function useEditorCode(isWanted: boolean) {
  const { t } = useTranslation()
  const [isLoaded, setLoaded] = useState(false)
  const failures = useRef(0)

  async function load(attempt: () => Promise<unknown>) {
    try {
      await attempt()
      setLoaded(true)
    } catch (error) {
      console.error('The editor is missing:', error)
      failures.current += 1
      if (failures.current === 2) RootStore.Get(ToastPlugin).error(t('editor-not-loaded'))
    }
  }
  // These never reload the page: somebody may be typing.
  const loadAgain = () => {
    if (failures.current > 0 && !isLoaded) void load(QuenzoEditor.preload)
  }

  const begin = useEffectEvent(() => void load(() => loadScreenCode(QuenzoEditor.preload)))
  useEffect(() => {
    if (isWanted) begin()
  }, [isWanted])

  const connect = useEffectEvent(loadAgain)
  useEffect(() => {
    const listen = () => connect()
    window.addEventListener('online', listen)
    return () => window.removeEventListener('online', listen)
  }, [])
  return { isLoaded, loadAgain }
}
