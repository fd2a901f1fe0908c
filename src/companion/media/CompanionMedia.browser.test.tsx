import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { CompanionMedia } from './CompanionMedia.tsx'

/** Names of the clips in the order in which they became visible. */
function watchClips() {
  const clips: string[] = []
  const observer = new MutationObserver(() => {
    const shown = document.querySelector<HTMLVideoElement>('.companion-media-layer.is-displayed')
    const [clip = ''] = /(idle|interact)-1-\w+/.exec(shown?.src ?? '') ?? []
    if (clip && clip !== clips.at(-1)) clips.push(clip)
  })
  observer.observe(document.body, { subtree: true, childList: true, attributeFilter: ['class'] })
  return clips
}

const cub = { speciesId: 'yanzai', form: 1, alt: 'Ember' } as const

test('a companion that is tapped again and again gets angry, and calms down', async () => {
  const clips = watchClips()
  await render(
    <>
      <style>{'.large { width: 200px; height: 200px }'}</style>
      <CompanionMedia {...cub} interactive className="large" />
    </>,
  )
  // The still is shown until the check for transparent videos has finished.
  await expect.poll(() => clips.length).toBeGreaterThan(0)
  const companion = page.getByRole('button', { name: 'Ember' })
  // Dispatched at once: real clicks can be too slow for "angry" on a busy machine.
  for (const _ of [1, 2, 3]) companion.element().dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.poll(() => document.querySelector('.companion-tap-particle')?.textContent).toBe('●')
  await expect.poll(() => clips.at(-1)).toBe('interact-1-angry')
  await expect.poll(() => clips.at(-1)).toMatch(/^idle/)
})

test('a clip that is missing leaves the still', async () => {
  // There is no ninth form.
  await render(<CompanionMedia {...cub} form={9} cycleAnimations />)
  await expect.poll(() => document.querySelector('video')).not.toBeNull()
  await expect
    .element(page.getByRole('img', { name: 'Ember' }))
    .toHaveAttribute('src', expect.stringMatching(/9\.png$/))
})
