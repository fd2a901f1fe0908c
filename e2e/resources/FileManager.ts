import type { Locator, Page } from '@playwright/test'
import type { Visitor } from '../accounts/Visitor.ts'

interface Point {
  x: number
  y: number
}

const centreOf = async (place: Locator): Promise<Point> => {
  // Waits until nothing covers it, such as a closing dialog.
  await place.click({ trial: true })
  const { x, y, width, height } = (await place.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 }
  return { x: x + width / 2, y: y + height / 2 }
}

/** Uses the page of files as people do: with the mouse, or on phones with a finger. */
export class FileManager {
  readonly visitor: Visitor
  readonly page: Page

  constructor(visitor: Visitor) {
    this.visitor = visitor
    this.page = visitor.page
  }

  /** A file or folder. Files show their name without its extension. */
  item(name: string): Locator {
    const label = this.page.getByText(name, { exact: true })
    return this.page.getByRole('option').filter({ has: label })
  }

  get selected(): Locator {
    return this.page.getByRole('option', { selected: true })
  }

  async upload(files: Parameters<Locator['setInputFiles']>[0]) {
    const chooser = this.page.waitForEvent('filechooser')
    await this.visitor.button('upload').click()
    await (await chooser).setFiles(files)
  }

  async open(name: string) {
    if (this.visitor.isOnPhone) await this.item(name).tap()
    else await this.item(name).dblclick()
  }

  async choose(name: string, command: string) {
    if (this.visitor.isOnPhone) await this.rest(this.item(name))
    else await this.item(name).click({ button: 'right' })
    await this.page.getByRole('menuitem', { name: this.visitor.text(command), exact: true }).click()
  }

  async drag(name: string, target: Locator) {
    await this.dragTo(await centreOf(this.item(name)), await centreOf(target))
  }

  /** Drags a file or folder of the device over the window. */
  async dropFromDevice(path: string, target: Locator) {
    const point = await centreOf(target)
    const data = { items: [], files: [path], dragOperationsMask: 1 }
    const device = await this.page.context().newCDPSession(this.page)
    for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
      await device.send('Input.dispatchDragEvent', { type, ...point, data })
    await device.detach()
  }

  /** Begins on the free surface below the files, and ends at one of them. */
  async drawRectangle(last: Locator) {
    const { width = 0, height = 0 } = this.page.viewportSize() ?? {}
    await this.dragTo({ x: width - 40, y: height * 0.7 }, await centreOf(last))
  }

  private async dragTo(from: Point, to: Point) {
    if (this.visitor.isOnPhone) return this.restAt(from, to)
    const { mouse } = this.page
    await mouse.move(from.x, from.y)
    await mouse.down()
    await mouse.move(to.x, to.y, { steps: 5 })
    await mouse.up()
  }

  /** Rests a finger on a place and lifts it, which opens a menu. */
  async rest(place: Locator) {
    await this.restAt(await centreOf(place))
  }

  /** Rests a finger, moves it on if there is a target, and lifts it. */
  private async restAt(from: Point, target?: Point) {
    const device = await this.page.context().newCDPSession(this.page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: Point[]) =>
      device.send('Input.dispatchTouchEvent', { type, touchPoints })
    await touch('touchStart', from)
    await this.page.waitForTimeout(400)
    for (let step = 1; target && step <= 5; step += 1) {
      const along = (a: number, b: number) => a + ((b - a) * step) / 5
      await touch('touchMove', { x: along(from.x, target.x), y: along(from.y, target.y) })
    }
    await touch('touchEnd')
    await device.detach()
  }
}
