import type { EntityQuery } from '../../../contracts/apps/appDataInputs.ts'
import type { storableFiles } from '../messages/customViewMessage.ts'

/** A record of an App. */
export interface ViewEntity<Data = unknown> {
  id: string
  data: Data
  version: number
  trashedAt: string | null
  createdAt: string
  updatedAt: string
}

interface Generation {
  prompt: string
  system?: string
  maxOutputTokens?: number
}

/** The API that a view's scripts use as `quenzoCustomUi`. */
export type QuenzoCustomUi = ReturnType<typeof installViewBridge>

/**
 * Installs the view's API for messages to the host page. The function is inserted into the view as source text, so it
 * can't use anything outside itself except types.
 */
export function installViewBridge({ viewId, files }: { viewId: string; files: typeof storableFiles }) {
  interface Request {
    resolve: (value: never) => void
    reject: (error: Error) => void
    onChunk?: (text: string) => void
  }
  const pending = new Map<string, Request>()
  let count = 0

  /** For each action, the prefix of request ids and the timeout in milliseconds. */
  const kinds = {
    storage: ['storage', 3000],
    'app-status': ['app', 3000],
    'asset-upload': ['asset', 20_000],
    'asset-url': ['asset', 10_000],
    entity: ['entity', 10_000],
    notification: ['notification', 10_000],
    'companion-activity': ['companion', 10_000],
    secret: ['secret', 10_000],
    'ai-availability': ['ai', 10_000],
    'ai-generate': ['ai', 120_000],
    'ai-generate-stream': ['ai', 120_000],
  } as const

  /** For what the view sends while it is removed. The page can't tell by then whose window a message comes from. */
  const lastWords = new MessageChannel()
  let isClosing = false
  window.addEventListener('pagehide', () => {
    isClosing = true
  })

  function send(fields: object, ports: Transferable[] = []) {
    const message = { ...fields, source: 'quenzo-custom-ui', version: 1, viewId }
    if (isClosing) lastWords.port1.postMessage(message)
    // The view doesn't know the page's origin.
    else parent.postMessage(message, '*', ports)
  }

  const request = <Answer>(action: keyof typeof kinds, fields: object, onChunk?: (text: string) => void) =>
    new Promise<Answer>((resolve, reject) => {
      const [prefix, timeout] = kinds[action]
      const requestId = `${prefix}_${++count}`
      pending.set(requestId, { resolve, reject, onChunk })
      send({ ...fields, action, requestId })
      setTimeout(() => {
        if (pending.delete(requestId)) reject(new Error('HOST_TIMEOUT'))
      }, timeout)
    })

  let lastGesture = Number.NEGATIVE_INFINITY
  for (const type of ['pointerup', 'keydown']) {
    window.addEventListener(
      type,
      ({ isTrusted }) => {
        if (isTrusted) lastGesture = performance.now()
      },
      true,
    )
  }
  const afterGesture = (message: object) => {
    if (performance.now() - lastGesture < 1500) send(message)
  }

  let errors = 0
  /** Only the browser's console would tell of them, and developers look at the workspace. */
  function reportError(error: unknown) {
    // The page closes views that send too much, and one that fails at each step of a timer must stay open.
    if (errors++ >= 100) return
    send({ action: 'failed', detail: String((error as Error | null)?.message || error).slice(0, 240) })
  }
  window.addEventListener('error', ({ error, message }) => reportError(error ?? message))
  window.addEventListener('unhandledrejection', ({ reason }) => reportError(reason))

  const openExternal = (url: string) => afterGesture({ action: 'open-external', url: String(url) })

  /** Scrolls as browsers do. */
  function scrollToFragment(fragment: string) {
    const find = (id: string) => document.getElementById(id) ?? document.getElementsByName(id)[0]
    const target = find(fragment) ?? find(decodeURIComponent(fragment))
    if (!target && ['', 'top'].includes(fragment.toLowerCase())) window.scrollTo(0, 0)
    target?.scrollIntoView()
    target?.focus({ preventScroll: true })
  }

  // Links are relative to the page's address, so that even "#top" would replace the view by a page that it can't show.
  window.addEventListener('click', (event) => {
    // In drawings, the attribute often has a namespace.
    const isLink = (part: EventTarget) => part instanceof Element && part.matches('a[*|href], area[href]')
    const link = event.composedPath().find(isLink)
    if (!(link instanceof Element) || event.defaultPrevented) return
    event.preventDefault()
    const named = link.getAttribute('href') ?? link.getAttributeNS('http://www.w3.org/1999/xlink', 'href')
    const address = named?.trim() ?? ''
    if (address.startsWith('#')) scrollToFragment(address.slice(1))
    else if (/^https?:\/\//i.test(address)) openExternal(address)
  })

  let lastField: HTMLElement | undefined
  window.addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLElement) lastField = target
  })

  /** Carries out a press that the page's shield has taken. */
  function press(clientX: number, clientY: number) {
    const target = document.elementFromPoint(clientX, clientY)
    if (!target || target.closest(':disabled')) return
    lastGesture = performance.now()
    const controls = 'a, button, input, select, textarea, summary, [tabindex], [contenteditable]'
    target.closest<HTMLElement>(controls)?.focus()
    const isText =
      (target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement) &&
      target.selectionEnd !== null
    // A field that is focused by a script has its caret at the start.
    const caret = isText && document.caretPositionFromPoint?.(clientX, clientY)
    if (caret) target.setSelectionRange(caret.offset, caret.offset)
    target.dispatchEvent(
      new MouseEvent('click', { bubbles: true, cancelable: true, composed: true, clientX, clientY }),
    )
  }

  // The page lays its own grip over a handle under the mouse: it can't tell whether a press in a view is still held.
  window.addEventListener('pointerover', ({ target, pointerType }) => {
    const handle = target instanceof Element && target.closest('[data-quenzo-drag-handle]')
    if (!handle || pointerType === 'touch') return
    const { x, y, width, height } = handle.getBoundingClientRect()
    send({ action: 'drag-handle', rect: { x, y, width, height } })
  })

  const results = ['storage', 'app-status', 'asset', 'entity', 'notification', 'companion', 'secret', 'ai']

  window.addEventListener('message', ({ source, data }) => {
    if (source !== parent || data?.source !== 'quenzo-custom-ui-host') return
    if (data.version !== 1 || data.viewId !== viewId) return
    if (data.action === 'mode' && ['expanded', 'minimized', 'embedded'].includes(data.mode)) {
      document.documentElement.dataset.quenzoMode = data.mode
      window.dispatchEvent(new CustomEvent('quenzo:mode', { detail: { mode: data.mode } }))
    }
    if (data.action === 'theme' && ['dark', 'light'].includes(data.theme)) {
      document.documentElement.dataset.quenzoTheme = data.theme
      window.dispatchEvent(new CustomEvent('quenzo:theme', { detail: { theme: data.theme } }))
    }
    // Another view had stolen the focus: restore it.
    if (data.action === 'focus') lastField?.focus()
    if (data.action === 'press') press(data.x, data.y)
    if (data.action === 'apps-changed') window.dispatchEvent(new CustomEvent('quenzo:apps-changed'))
    const waiting = pending.get(data.requestId)
    if (!waiting) return
    if (data.action === 'ai-chunk' && typeof data.value === 'string') waiting.onChunk?.(data.value)
    if (!results.some((kind) => data.action === `${kind}-result`)) return
    pending.delete(data.requestId)
    if (data.ok) waiting.resolve(data.value as never)
    else waiting.reject(new Error(data.error || 'HOST_REQUEST_FAILED'))
  })

  async function toBase64(file: Blob): Promise<string> {
    const bytes = new Uint8Array(await file.arrayBuffer())
    // In slices, as too many arguments overflow the stack.
    const slice = 32_768
    let binary = ''
    for (let from = 0; from < bytes.length; from += slice) {
      binary += String.fromCharCode(...bytes.subarray(from, from + slice))
    }
    return btoa(binary)
  }

  /** Settled when the next file may be sent. */
  let lastUpload: Promise<unknown> = Promise.resolve()

  /** Sends one file at a time, so that each has the whole time for an answer. The page closes views that send too much. */
  async function upload(file: Blob & { name?: string }, entityTypeKey: string) {
    // The page doesn't answer these, and closes a view that sends a very large one.
    if (file.size > files.mostBytes) throw new Error('ASSET_TOO_LARGE')
    if (!files.types.some((type) => type === file.type)) throw new Error('ASSET_TYPE_UNSUPPORTED')
    const started = lastUpload.then(async () => {
      const data = await toBase64(file)
      const answer = request<{ assetId: string; url: string }>('asset-upload', {
        entityTypeKey: String(entityTypeKey),
        fileName: file.name || 'asset',
        mediaType: file.type,
        data,
      })
      const pause = new Promise((resolve) => setTimeout(resolve, file.size / 2500))
      return { answer, pause }
    })
    lastUpload = started.then(
      ({ answer, pause }) => Promise.allSettled([answer, pause]),
      () => {},
    )
    return (await started).answer
  }

  function mount(kind: string, element: Element, options: { appId?: string; interactive?: boolean } = {}) {
    if (!(element instanceof Element)) throw new Error('HOST_WIDGET_ELEMENT_REQUIRED')
    const { appId } = options
    const widget = {
      action: 'host-widget',
      widgetId: `host_${++count}`,
      kind: String(kind),
      ...(appId && { appId: String(appId) }),
    }
    let interactive = options.interactive !== false
    let isMounted = true
    const update = () => {
      if (!isMounted) return
      const { x, y, width, height } = element.getBoundingClientRect()
      send({ ...widget, operation: 'upsert', interactive, rect: { x, y, width, height } })
    }
    const sizes = new ResizeObserver(update)
    sizes.observe(element)
    window.addEventListener('scroll', update, true)
    queueMicrotask(update)
    return Object.freeze({
      update,
      setInteractive(value: boolean) {
        interactive = Boolean(value)
        update()
      },
      dispose() {
        if (!isMounted) return
        isMounted = false
        sizes.disconnect()
        window.removeEventListener('scroll', update, true)
        send({ ...widget, operation: 'remove' })
      },
    })
  }

  const entity = <Answer>(operation: string, payload: object) =>
    request<Answer>('entity', { operation, payload })
  const secret = <Answer>(operation: string, payload: object = {}) =>
    request<Answer>('secret', { operation, payload })

  const bridge = Object.freeze({
    minimize: () => send({ action: 'minimize' }),
    expand: () => send({ action: 'expand' }),
    close: () => send({ action: 'close' }),
    state: (playing: boolean, label?: string) =>
      send({
        action: 'state',
        playing: Boolean(playing),
        ...(label && { label: String(label).slice(0, 120) }),
      }),
    openExternal,
    apps: Object.freeze({
      status: (appId: string) => request<boolean>('app-status', { appId: String(appId) }),
      open: (appId: string) => afterGesture({ action: 'app-open', appId: String(appId) }),
    }),
    hostWidgets: Object.freeze({ mount }),
    storage: Object.freeze({
      get: <Value>(key: string) => request<Value | null>('storage', { operation: 'get', key }),
      set: (key: string, value: unknown) => request<void>('storage', { operation: 'set', key, value }),
      remove: (key: string) => request<void>('storage', { operation: 'remove', key }),
    }),
    assets: Object.freeze({
      upload,
      url: (assetId: string) => request<string>('asset-url', { assetId: String(assetId) }),
    }),
    entities: Object.freeze({
      create: <Data>(input: { typeKey: string; data: Data; idempotencyKey?: string }) =>
        entity<ViewEntity<Data>>('create', input),
      query: <Data>(query: EntityQuery) =>
        entity<{ items: ViewEntity<Data>[]; nextCursor: string | null }>('query', query),
      update: <Data>(entityId: string, input: { data: Data; baseVersion: number }) =>
        entity<ViewEntity<Data>>('update', { ...input, entityId }),
      trash: (entityId: string, baseVersion: number) =>
        entity<ViewEntity>('trash', { entityId, baseVersion }),
      restore: (entityId: string, baseVersion: number) =>
        entity<ViewEntity>('restore', { entityId, baseVersion }),
    }),
    companion: Object.freeze({
      recordActivity: (input: { entityId: string; occurrenceKey: string }) =>
        request<{ status: string }>('companion-activity', {
          entityId: String(input?.entityId ?? ''),
          occurrenceKey: String(input?.occurrenceKey ?? ''),
        }),
    }),
    notifications: Object.freeze({
      show: (input: { title: string; body?: string }) =>
        request<string>('notification', {
          title: String(input?.title ?? ''),
          ...(input?.body && { body: String(input.body) }),
        }),
    }),
    secrets: Object.freeze({
      list: <Answer>() => secret<Answer>('list'),
      /** Sent again with the same id, as its answer was lost, a secret is there once. */
      create: <Answer>(payload: object, id?: string) => secret<Answer>('create', { payload, id }),
      reveal: <Answer>(id: string) => secret<Answer>('reveal', { id }),
      /** With the id of a copy, a payload becomes another secret if this one has changed since. A closing view hears no refusal. */
      update: <Answer>(id: string, payload: object, baseVersion: number, copyId?: string) =>
        secret<Answer>('update', { id, payload, baseVersion, copyId }),
      trash: (id: string, baseVersion: number) => secret('trash', { id, baseVersion }),
      shares: <Answer>(id: string) => secret<Answer>('shares', { id }),
      share: <Answer>(id: string, options?: { expiresInSeconds?: number; maxViews?: number }) =>
        secret<Answer>('share', { ...options, id }),
      revokeShare: (id: string) => secret('revoke-share', { id }),
    }),
    ai: Object.freeze({
      availability: (feature: 'chat') =>
        request<{ feature: string; available: boolean }>('ai-availability', { feature: String(feature) }),
      generate: (input: Generation) => request<{ text: string }>('ai-generate', input),
      generateStream: (input: Generation, onChunk?: (text: string) => void) =>
        request<{ text: string }>('ai-generate-stream', input, onChunk),
    }),
  })
  Object.defineProperty(window, 'quenzoCustomUi', { value: bridge, enumerable: true })
  send({ action: 'ready' }, [lastWords.port2])
  return bridge
}
