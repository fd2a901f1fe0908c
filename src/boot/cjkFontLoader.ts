import { deviceStorage } from '../platform/deviceStorage.ts'
import { idleTime } from '../platform/idleTime.ts'
import { normalizeLanguage } from '../texts/language.ts'

type Script = 'sc' | 'tc'

const fonts = {
  sc: { family: 'HarmonyOS Sans SC', sample: '记录每一个闪念' },
  tc: { family: 'HarmonyOS Sans TC', sample: '記錄每一個閃念' },
} satisfies Record<Script, { family: string; sample: string }>

/** Milliseconds. A font that takes longer is only used from the next visit on: the text would visibly change. */
const maxLoadTime = 1500

const storageKey = (script: Script) => `quenzo:harmony-cjk:${script}:2025-03-19`
const readyClass = (script: Script) => `harmony-cjk-${script}-ready`

export function cjkScriptOf(language: string): Script | undefined {
  const known = normalizeLanguage(language)
  if (known === 'zh-TW') return 'tc'
  return known === 'zh' ? 'sc' : undefined
}

interface Connection {
  saveData?: boolean
  effectiveType?: string
}

function isSlowConnection(): boolean {
  const connection = (navigator as Navigator & { connection?: Connection }).connection
  return Boolean(connection?.saveData) || /^(slow-)?2g$/.test(connection?.effectiveType ?? '')
}

const firstInteraction = () =>
  new Promise<void>((resolve) => {
    const events = ['pointerdown', 'keydown', 'touchstart']
    const onInteraction = () => {
      for (const name of events) window.removeEventListener(name, onInteraction)
      resolve()
    }
    for (const name of events) window.addEventListener(name, onInteraction, { passive: true })
  })

let started = false

/** Loads the font of the page's language if that is Chinese. Call it once the page itself has loaded. */
export function startCjkFontLoader() {
  if (started || typeof document === 'undefined' || !('fonts' in document)) return
  started = true
  const root = document.documentElement
  let lastLanguage: string | undefined
  let generation = 0

  const clearReady = () => root.classList.remove(readyClass('sc'), readyClass('tc'))

  async function load(script: Script, isCurrent: () => boolean) {
    if (!isCurrent()) return
    const { family, sample } = fonts[script]
    const startTime = performance.now()
    try {
      const { installFontFaces } = await import('./cjkFontFaces.ts')
      await installFontFaces(script, family)
      await document.fonts.load(`400 16px "${family}"`, sample)
    } catch {
      return
    }
    deviceStorage.set(storageKey(script), 'loaded')
    if (!isCurrent() || performance.now() - startTime > maxLoadTime) return
    clearReady()
    root.classList.add(readyClass(script))
  }

  async function apply() {
    const language = root.lang
    if (language === lastLanguage) return
    lastLanguage = language
    generation += 1
    const ownGeneration = generation
    clearReady()
    const script = cjkScriptOf(language)
    if (!script) return
    if (deviceStorage.get(storageKey(script)) !== 'loaded') {
      if (isSlowConnection()) await firstInteraction()
      await idleTime()
    }
    await load(script, () => ownGeneration === generation && cjkScriptOf(root.lang) === script)
  }

  new MutationObserver(() => void apply()).observe(root, { attributeFilter: ['lang'] })
  void apply()
}
