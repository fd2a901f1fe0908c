/*
 * Turns SVG text from the drawing modules into JPEG files by way of paint, which first wraps a
 * drawing in a picture of the given size. That size must be the one the drawing was laid out for.
 */
import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { picture } from './figure/figure.ts'
import { bannerDrawing, bannerSize } from './world/banner.ts'
import { habitatDrawing, habitatSize } from './world/habitats.ts'
import { mapDrawing, mapSize } from './world/map.ts'

interface Size {
  width: number
  height: number
}

async function paint(file: string, drawing: string, { width, height }: Size): Promise<void> {
  await sharp(Buffer.from(picture(drawing, width, height)))
    .jpeg({ quality: 74, mozjpeg: true })
    .toFile(file)
}

/** The map and the banner, which all species share. */
export async function paintWorld(folder: string): Promise<void> {
  mkdirSync(folder, { recursive: true })
  await paint(join(folder, 'codex-map.jpg'), mapDrawing(), mapSize)
  await paint(join(folder, 'codex-banner.jpg'), await bannerDrawing(), bannerSize)
}

/**
 * The folder must exist already: unlike paintWorld, nothing here creates it, and writing would
 * fail.
 */
export const paintHabitat = (folder: string, name: string) =>
  paint(join(folder, 'bg.jpg'), habitatDrawing(name), habitatSize)
