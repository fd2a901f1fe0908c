import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import type { RemoteViewEvent } from '../../../contracts/apps/remoteView/remoteView.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { formatDay } from '../../../texts/dates/formatDay.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import type { DevConnectionState } from '../connection/DevConnection.ts'
import { type DevPairing, parsePairingHash } from '../connection/pairing.ts'
import { buildDevView, type DevViewData, devViewTitle } from './buildDevView.ts'
import { startWorkspace } from './startWorkspace.ts'

export interface Activity {
  id: number
  kind: string
  detail: string
  /** The formatted time of day. */
  time: string
}

const mostActivities = 12
/** The maximum number of characters in a toast. Longer ones would cover the page. */
const longestKey = 160

function readPairing(hash: string): DevPairing | undefined {
  try {
    return parsePairingHash(hash)
  } catch {
    return undefined
  }
}

/** Connects to the App in the pairing hash while the page is open. */
export function useWorkspace(pairingHash: string) {
  const { t, language } = useTranslation()
  const pairing = useMemo(() => readPairing(pairingHash), [pairingHash])
  const [state, setState] = useState<DevConnectionState>({ status: 'idle', diagnostics: [] })
  const [preview, setPreview] = useState<unknown>()
  const [activities, setActivities] = useState<readonly Activity[]>([])
  const workspace = useRef<ReturnType<typeof startWorkspace>>(undefined)

  const log = useCallback(({ kind, detail }: Pick<Activity, 'kind' | 'detail'>) => {
    const time = formatDay(new Date(), 'time')
    setActivities((known) =>
      [{ id: (known[0]?.id ?? 0) + 1, kind, detail, time }, ...known].slice(0, mostActivities),
    )
  }, [])
  const [data] = useState<DevViewData>(() => ({
    storage: new Map(),
    assets: new Map(),
    entities: new Map(),
    onActivity: log,
  }))

  const currentLanguage = useEffectEvent(() => language)
  useEffect(() => {
    if (!pairing) return
    const started = startWorkspace(pairing, {
      language: () => currentLanguage(),
      onState: setState,
      onRender: setPreview,
      onToast: (key) => void RootStore.Get(ToastPlugin).success(key.slice(0, longestKey)),
      onFailure: (detail) => log({ kind: 'error', detail }),
    })
    workspace.current = started
    return started.end
  }, [pairing, log])

  const { active } = state
  const built = useMemo(() => active && buildDevView(active, data), [active, data])
  const view = useMemo(() => {
    if (!active || !built) return undefined
    // The label comes first, or a long title could hide it and imitate a trusted App.
    const title = t('extension-dev-title', { title: devViewTitle(active, built.item.titleKey, language) })
    return { ...built, title }
  }, [active, built, language, t])

  return {
    pairing,
    state,
    preview,
    activities,
    view,
    confirm: () => void workspace.current?.confirm(),
    emit: (event: RemoteViewEvent) => workspace.current?.emit(event),
  }
}
