import { accessSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The code points of keys without a character, as WebDriver has them. */
const keys = {
  Control: '\uE009',
  Enter: '\uE007',
  ArrowLeft: '\uE012',
  ArrowRight: '\uE014',
  ArrowDown: '\uE015',
}

/** Returns the first of these programs that is installed on this machine. */
export const findProgram = (...names: string[]) =>
  names
    .flatMap((name) => (process.env.PATH ?? '').split(delimiter).map((folder) => join(folder, name)))
    .find((path) => {
      try {
        accessSync(path)
        return true
      } catch {
        return false
      }
    })

/** A browser that the journeys' own tool can't drive as it is installed. It gets real keys and clicks. */
export abstract class OtherBrowser {
  abstract resize(width: number, height: number): Promise<unknown>
  abstract open(url: string): Promise<unknown>
  /** The text that an expression yields in the page. */
  abstract read(expression: string): Promise<string>
  /** Performs the actions of input devices, as WebDriver has them. */
  protected abstract act(devices: object[]): Promise<unknown>
  abstract close(): Promise<void>

  /** Clicks the middle of the element that an expression yields. */
  async click(element: string) {
    const box = `${element}.getBoundingClientRect()`
    const place = await this.read(`(({ x, y, width, height }) => [x + width / 2, y + height / 2])(${box})`)
    const [x = 0, y = 0] = place.split(',').map((part) => Math.round(Number(part)))
    const actions = [
      { type: 'pointerMove', x, y },
      { type: 'pointerDown', button: 0 },
      { type: 'pointerUp', button: 0 },
    ]
    await this.act([{ type: 'pointer', id: 'mouse', actions }])
  }

  /** Types a text, or presses keys together, such as "Control" and "Enter". */
  type = (text: string) => this.#press([...text].map((key) => [key]))
  press = (...names: (keyof typeof keys)[]) => this.#press([names.map((name) => keys[name])])

  async #press(strokes: string[][]) {
    const actions = strokes.flatMap((stroke) => [
      ...stroke.map((value) => ({ type: 'keyDown', value })),
      ...stroke.toReversed().map((value) => ({ type: 'keyUp', value })),
      // The page follows the selection with a delay.
      { type: 'pause', duration: 20 },
    ])
    await this.act([{ type: 'key', id: 'keyboard', actions }])
  }
}
