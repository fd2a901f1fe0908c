import { useEffect, useState } from 'react'
import { useTranslation } from '../texts/useTranslation.ts'
import { getApiOrigin } from '../transport/apiOrigin.ts'
import { userFetch } from '../transport/session/ownSession.ts'

export interface DeviceAuthorizationInfo {
  clientName: string
  requestedScopes: string[]
}

type State = 'loading' | 'enter-code' | 'consent' | 'approved' | 'denied' | 'not-found' | 'error'

/** The status if the device has received the opposite answer, such as from another tab. */
const decidedOtherwise = 409

const noInfo: DeviceAuthorizationInfo = { clientName: '', requestedScopes: [] }

/** Looks up the code of a waiting device, and sends the user's decision. */
export function useDeviceApproval(codeInAddress: string) {
  const { t } = useTranslation()
  const [apiOrigin] = useState(getApiOrigin)
  const [state, setState] = useState<State>('loading')
  const [typed, setTyped] = useState('')
  const [code, setCode] = useState('')
  const [info, setInfo] = useState(noInfo)
  const [selected, setSelected] = useState<ReadonlySet<string>>(new Set())
  const [busy, setBusy] = useState<'approve' | 'deny'>()
  const [error, setError] = useState('')

  async function lookUp(wanted: string) {
    setState('loading')
    setError('')
    const fail = (text: string) => {
      setError(t(text))
      setState('error')
    }
    try {
      const address = `${apiOrigin}/oauth/device/info?user_code=${encodeURIComponent(wanted)}`
      const response = await userFetch(address)
      if (response.status === 401) return fail('activate-need-login')
      if (response.status === 404) return setState('not-found')
      if (!response.ok) return fail('activate-generic-error')
      const found: DeviceAuthorizationInfo = await response.json()
      setInfo(found)
      setSelected(new Set(found.requestedScopes))
      setCode(wanted)
      setState('consent')
    } catch {
      fail('activate-generic-error')
    }
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: looks up once for each address
  useEffect(() => {
    const wanted = codeInAddress.trim().toUpperCase()
    if (wanted) void lookUp(wanted)
    else setState('enter-code')
  }, [codeInAddress])

  /** Returns the HTTP status, or 0 after a network error. */
  async function send(action: 'approve' | 'deny', body: object): Promise<number> {
    setBusy(action)
    setError('')
    const status = await userFetch(`${apiOrigin}/oauth/device/${action}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ user_code: code, ...body }),
    }).then(
      (response) => response.status,
      () => 0,
    )
    setBusy(undefined)
    return status
  }

  return {
    state,
    typed,
    type: (text: string) => setTyped(text.toUpperCase()),
    /** As the device shows it. An address could hold other signs beside it. */
    code: code.replace(/[^A-Z\d-]/g, ''),
    info,
    selected,
    busy,
    error,
    lookUpTyped: () => typed.trim() && void lookUp(typed.trim()),
    enterAnother: () => setState('enter-code'),
    toggle: (scope: string) =>
      setSelected((current) => {
        const next = new Set(current)
        if (!next.delete(scope)) next.add(scope)
        return next
      }),
    async approve() {
      const status = await send('approve', { grantedScopes: [...selected] })
      if (status === 200) setState('approved')
      else if (status === decidedOtherwise) setState('denied')
      else if (status === 404) setState('not-found')
      else setError(t('activate-generic-error'))
    },
    async deny() {
      const status = await send('deny', {})
      if (status === 200 || status === 404) setState('denied')
      else if (status === decidedOtherwise) setState('approved')
      else setError(t('activate-generic-error'))
    },
  }
}
