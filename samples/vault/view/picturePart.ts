import { element } from '../../sdk/element.ts'
import { assets } from '../../sdk/view.ts'
import { button } from './parts.ts'
import { t } from './texts.ts'
import { pictureOf, setPicture } from './vault.ts'

/** Pixels. Enough to read a card. */
const longestSide = 1600

/** Photos are much larger than anybody needs here. */
async function reduce(file: File): Promise<File> {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, longestSide / Math.max(picture.width, picture.height))
  const canvas = element('canvas', { width: picture.width * scale, height: picture.height * scale })
  canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/webp', 0.85))
  return blob ? new File([blob], file.name, { type: blob.type }) : file
}

/** The picture of an entry. */
export async function picturePart(entryId: string, report: (error: unknown, retry: () => void) => void) {
  const part = element('div', { className: 'field' })

  function show(address?: string) {
    const input = element('input', { type: 'file', accept: 'image/*', hidden: true })
    input.onchange = () => void upload(input.files?.[0])
    const add = button(t('add-picture'), { onClick: () => input.click() })
    const remove = button(t('remove-picture'), { onClick: () => void change(undefined) })
    part.replaceChildren(
      element('strong', {}, t('picture')),
      address ? element('img', { src: address, alt: t('picture') }) : element('small', {}, t('picture-hint')),
      element('div', {}, address ? remove : add, input),
    )
  }

  async function upload(file: File | undefined) {
    if (!file) return
    // Whoever leaves the App before would lose the picture.
    const hint = part.querySelector('small')
    hint?.replaceChildren(t('saving'))
    try {
      const { assetId, url } = await assets.upload(await reduce(file), 'pictures')
      await change(assetId, url)
    } catch (error) {
      report(error, () => upload(file))
    } finally {
      hint?.replaceChildren(t('picture-hint'))
    }
  }

  async function change(assetId: string | undefined, address?: string) {
    try {
      await setPicture(entryId, assetId)
      show(address)
    } catch (error) {
      report(error, () => change(assetId, address))
    }
  }

  const assetId = await pictureOf(entryId)
  show(assetId && (await assets.url(assetId)))
  return part
}
