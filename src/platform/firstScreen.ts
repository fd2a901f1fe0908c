/** Milliseconds. A page that never gets there must not hold up the rest for ever. */
const longestWait = 5000

let shown = Promise.resolve()
let show = () => {}

/** From now on, what can wait does so until the page that people came for is on screen. */
export function awaitFirstScreen() {
  shown = new Promise((resolve) => {
    show = resolve
    setTimeout(resolve, longestWait)
  })
}

/** The page is there. It still has to be painted, which nothing may hold up. */
export const firstScreenShown = () => requestAnimationFrame(() => setTimeout(show))

/** Settles at once where nobody waits for a page. */
export const firstScreen = () => shown
