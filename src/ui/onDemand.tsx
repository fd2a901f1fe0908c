import {
  type ComponentType,
  isValidElement,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useReducer,
} from 'react'
import { idleTime } from '../platform/idleTime.ts'
import { isPageServed } from '../platform/isPageServed.ts'
import { keepTrying } from '../platform/keepTrying.ts'

/** For what users open: a menu, a dialog, a tooltip. Both or neither. */
interface Openable {
  isOpen?: boolean
  onOpenChange?: (isOpen: boolean) => void
}

interface Code {
  isLoaded: () => boolean
  /** One attempt, which may fail. */
  preload: () => Promise<unknown>
  /** Resolves when the code has loaded, after as many attempts as it takes. */
  whenLoaded: () => Promise<void>
  /** Has people told if it stays missing. */
  miss: () => void
}

/**
 * A component whose code loads separately, and which never takes the page with it if that fails. Only screens may:
 * `screenOnDemand`.
 *
 * - With `isOpen` and `onOpenChange`, the code loads when the browser is idle, or at once when the component opens. If
 *   it is missing then, a message says so and the component closes again: the next click is the next attempt.
 * - Without them, it is a part of the page, which appears as soon as its code can be loaded. If only the code is missing,
 *   a message offers a reload.
 *
 * Not built on Suspense, which delays loaded content by up to 300 ms after another fallback: at start, where one part
 * loads the next, these delays add up.
 */
export function onDemand<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: ComponentType<Props> | undefined
  let arrival: Promise<void> | undefined
  let isMissed = false

  async function preload() {
    loaded ??= await load()
  }
  const code: Code = {
    isLoaded: () => loaded !== undefined,
    preload,
    whenLoaded() {
      let failures = 0
      arrival ??= keepTrying(async () => {
        try {
          await preload()
        } catch (error) {
          failures += 1
          // After an update, the file may be gone for good, and only a reload helps.
          if (failures >= 3 && isMissed && (await isPageServed())) {
            isMissed = false
            report()
          }
          throw error
        }
      })
      return arrival
    },
    miss() {
      isMissed = true
    },
  }

  // biome-ignore lint/correctness/noComponentHookFactories: called at module level, once per component
  function OnDemand(props: Props & Openable) {
    const Component = useCode(code, props) ? loaded : undefined
    return Component && <Component {...props} />
  }

  const component = Object.assign(OnDemand, code)
  codes.set(component, code)
  return component
}

const codes = new WeakMap<object, Code>()

/** The code of an element whose component is on demand. */
export const codeOf = (node: ReactNode): Code | undefined =>
  isValidElement(node) && typeof node.type === 'function' ? codes.get(node.type) : undefined

/** Loads code by the rules of `onDemand`, and returns whether it is there. */
export function useCode(code: Code | undefined, { isOpen, onOpenChange }: Openable): boolean {
  const [, rerender] = useReducer((count: number) => count + 1, 0)
  const isLoaded = !code || code.isLoaded()
  const isWaitedFor = isOpen === true && onOpenChange !== undefined

  const giveUp = useEffectEvent((error: unknown) => {
    console.warn('Not opened, as its code is missing:', error)
    report()
    onOpenChange?.(false)
  })
  useEffect(() => {
    if (isLoaded) return
    let isCurrent = true
    async function load(code: Code) {
      if (isWaitedFor) return code.preload()
      if (isOpen === false) await idleTime()
      else code.miss()
      return code.whenLoaded()
    }
    load(code).then(
      () => isCurrent && rerender(),
      (error) => isCurrent && giveUp(error),
    )
    return () => {
      isCurrent = false
    }
  }, [code, isLoaded, isOpen, isWaitedFor])
  return isLoaded
}

/** Tells users that something can't open. */
let report = () => {}

export const reportMissingCode = () => report()

/** Sets how users are told. The stores know messages, and load later. */
export function onMissingCode(tell: () => void) {
  report = tell
}
