import type { IconAnimation } from './motion/animateDrawing.ts'

const animationCache = new Map<string, Promise<IconAnimation>>()

async function load(name: string): Promise<IconAnimation> {
  const { iconAnimation } = await import('./motion/iconAnimations.ts')
  const animation = iconAnimation(name)
  if (!animation) throw new Error(`Missing Iconly animation asset: ${name}`)
  return animation
}

/** The data of an animation by its name, such as "quenzo", "ai/write" or "actions/upload". */
export function loadIconAnimation(name: string): Promise<IconAnimation> {
  const animation = animationCache.get(name) ?? load(name)
  animationCache.set(name, animation)
  return animation
}
