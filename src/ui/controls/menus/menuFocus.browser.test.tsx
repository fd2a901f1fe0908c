/*
 * Tests in a real browser where the focus goes when a menu closes: into a dialog that an item
 * opened, back to the button, or into a text that was pressed. The cases vary the moment at which
 * the dialog opens, the way the menu is closed and the place it stands in, since a fading menu and
 * a late focus change can compete. Typed words and toHaveFocus show who won.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { beforeAll, expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../styles.css'
import { initTranslations } from '../../../texts/translations.ts'
import { BackAwareModal } from '../panels/Modal.tsx'
import { BackAwareDropdown, DropdownMenu, DropdownMenuContent, DropdownMenuItem } from './DropdownMenu.tsx'

beforeAll(async () => {
  await initTranslations()
})

/** Calls back with the last frame in which the menu fades out. */
async function atEndOfMenu(callback: () => void) {
  // Undefined until the menu is in its ending style and has an animation, so the loop below asks
  // again in every frame. After that it is the promise of the last animation in the list.
  const fading = () =>
    document.querySelector('[role="menu"][data-ending-style]')?.getAnimations().at(-1)?.finished
  while (!fading()) await new Promise(requestAnimationFrame)
  void fading()?.then(callback)
}

function Text() {
  const field = useRef<HTMLInputElement>(null)
  // Takes the focus as soon as the field is mounted, before the browser paints.
  useLayoutEffect(() => field.current?.focus(), [])
  return <input ref={field} aria-label="Text" />
}

/** The dialog opens when the given function calls back, as its code may load late. */
function Note({ load }: { load: (callback: () => void) => unknown }) {
  const [isEdited, setEdited] = useState(false)
  return (
    <>
      <BackAwareDropdown trigger={<button type="button">More</button>}>
        <DropdownMenuItem onClick={() => void load(() => setEdited(true))}>Edit</DropdownMenuItem>
      </BackAwareDropdown>
      <BackAwareModal isOpen={isEdited} onOpenChange={setEdited}>
        <Text />
      </BackAwareModal>
    </>
  )
}

// The dialog opens while the menu is still closing, just as its fade ends, or a second after the
// click, when the button already has the focus again.
test.each<[string, (callback: () => void) => unknown]>([
  ['at once', (callback) => callback()],
  ['with the last frame of the menu', atEndOfMenu],
  ['after the menu', (callback) => setTimeout(callback, 1000)],
])(
  'a dialog that a menu opens %s keeps the focus, and gives it back to the button of the menu',
  async (_when, load) => {
    await render(<Note load={load} />)
    const more = page.getByRole('button', { name: 'More' })
    await more.click()
    await page.getByText('Edit').click()
    await expect.element(page.getByLabelText('Text')).toBeVisible()
    // With no animation left, a focus change at the end of the fade has had its chance to do harm
    // before the typing starts.
    await expect.poll(() => document.getAnimations().length).toBe(0)
    await userEvent.keyboard('words')
    await expect.element(page.getByLabelText('Text')).toHaveValue('words')
    await userEvent.keyboard('{Escape}')
    await expect.element(page.getByLabelText('Text')).not.toBeInTheDocument()
    // The item that opened the dialog is gone by now, so the focus has to end on the button.
    await expect.element(more).toHaveFocus()
  },
)

/** Some menus share one surface, which opens at the button that was pressed. */
function SharedMenu() {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const [isOpen, setOpen] = useState(false)
  // The button is a plain one, not the kit's trigger, so the trigger ref stays empty and
  // finalFocus has to name the button.
  return (
    <>
      <button
        type="button"
        onClick={(event) => {
          // Both updates land in one render, so the menu opens with its anchor known.
          setAnchor(event.currentTarget)
          setOpen(true)
        }}
      >
        More
      </button>
      <DropdownMenu open={isOpen} onOpenChange={setOpen}>
        <DropdownMenuContent anchor={anchor} finalFocus={() => anchor}>
          <DropdownMenuItem>Edit</DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
    </>
  )
}

// The press lands on the page itself, which would otherwise keep the focus. Tab goes through the
// surface's own key handler, which closes menus without a trigger.
test.each<[string, () => Promise<unknown>]>([
  ['a press beside it', () => page.elementLocator(document.documentElement).click({ force: true })],
  ['Tab', () => userEvent.keyboard('{Tab}')],
])('a menu that %s closes gives the focus back to its button', async (_way, close) => {
  await render(<SharedMenu />)
  const more = page.getByRole('button', { name: 'More' })
  await more.click()
  // Makes sure that the focus was in the menu, or finding it on the button later would prove
  // nothing.
  await expect.element(page.getByRole('menu')).toHaveFocus()
  await close()
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument()
  await expect.element(more).toHaveFocus()
})

/**
 * The text has a fixed place away from the button, so that the open menu doesn't lie over the spot
 * that is pressed.
 */
const menuAndText = (
  <>
    <BackAwareDropdown trigger={<button type="button">More</button>}>
      <DropdownMenuItem>Edit</DropdownMenuItem>
    </BackAwareDropdown>
    <textarea aria-label="Text" style={{ position: 'fixed', top: '70%', left: '50%' }} />
  </>
)

// The dialog case adds an overlay that manages the focus too.
test.each([
  ['on a page', menuAndText],
  [
    'in a dialog',
    <BackAwareModal key="dialog" isOpen onOpenChange={() => {}}>
      {menuAndText}
    </BackAwareModal>,
  ],
])('words that are typed after a press on a text beside the menu are in that text, %s', async (_, place) => {
  await render(place)
  const text = page.getByLabelText('Text')
  await page.getByRole('button', { name: 'More' }).click()
  await expect.element(page.getByRole('menu')).toHaveFocus()
  // Playwright would wait until nothing covers it.
  await text.click({ force: true })
  await expect.element(page.getByRole('menu')).not.toBeInTheDocument()
  // If the button had the focus, the space would open the menu again and the "e" could pick Edit,
  // so the text would miss letters.
  await userEvent.keyboard('no edits')
  await expect.element(text).toHaveValue('no edits')
})
