import { classifyIconName } from './classifyIconName.ts'
import { flatIconNames, type SemanticKey } from './flatIconNames.ts'
import { brandIconIds, iconAnimationNames } from './iconTables.ts'

/** The meaning of an icon id, and its flat icon. */
export function resolveIconAsset(id: string): { name: SemanticKey; asset: string } | null {
  if (!id) return null
  const brand = brandIconIds.get(id)
  if (brand) return { name: 'world', asset: brand }
  const name = classifyIconName(id)
  return { name, asset: flatIconNames[name] }
}

type IconChoice =
  | { kind: 'flat'; name: string; animate: boolean }
  | { kind: 'animated'; name: string; flat: string }
  | { kind: 'navigation'; name: string }

function animationOf(id: string, key: SemanticKey): string | undefined {
  if (id.includes('moon')) return 'dark'
  if (id.includes('sun')) return 'light'
  return iconAnimationNames.get(key)
}

/** The icon to render for an id; null if it is empty. */
export function chooseIcon(id: string): IconChoice | null {
  const resolved = resolveIconAsset(id)
  if (!resolved) return null
  if (id === 'navigation:quenzo') return { kind: 'navigation', name: 'quenzo' }

  const { name: key, asset } = resolved
  if (brandIconIds.has(id)) return { kind: 'flat', name: asset, animate: false }
  if (/(?<!music-)note/i.test(id)) return { kind: 'navigation', name: 'notes' }
  if (key === 'close') return { kind: 'flat', name: 'close', animate: false }
  if (key === 'stop' || id.includes('square-filled')) return { kind: 'flat', name: 'stop', animate: false }

  const direction = /(?:chevron|caret)-(left|right|up|down)/.exec(id)?.[1]
  const flat = direction ? `chevron-${direction}` : asset
  const animation = animationOf(id, key)
  if (animation) return { kind: 'animated', name: animation, flat }
  return { kind: 'flat', name: flat, animate: key !== 'add' && key !== 'more' }
}
