import type { Page } from '@playwright/test'
import axe from 'axe-core'

declare global {
  interface Window {
    axe: typeof axe
  }
}

/** What would keep people without a mouse or with a screen reader from using the page. */
export async function barriersOn(page: Page): Promise<string[]> {
  await page.evaluate(axe.source)
  // Text that fades in has too little contrast at first.
  await page.evaluate(() => {
    const ending = document
      .getAnimations()
      .filter(({ effect }) => effect?.getComputedTiming().endTime !== Infinity)
    return Promise.allSettled(ending.map(({ finished }) => finished)).then(() => undefined)
  })
  return page.evaluate(async () => {
    const { violations } = await window.axe.run(
      // They lead the focus back into an open menu.
      { exclude: [['[data-base-ui-focus-guard]']] },
      {
        resultTypes: ['violations'],
        // It wants all the text of a card in its name, where the title is enough.
        rules: { 'label-content-name-mismatch': { enabled: false } },
      },
    )
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .flatMap(({ help, nodes }) => nodes.map(({ html }) => `${help}: ${html.slice(0, 200)}`))
  })
}
