import {
  BaseAudioPlugin,
  BaseFilePlugin,
  BaseImagePlugin,
  BaseMediaEmbedPlugin,
  BaseVideoPlugin,
} from '@platejs/media'
import { toPlatePlugin } from 'platejs/react'
import { AudioElement, FileElement, ImageElement, VideoElement } from '../elements/media/mediaElements.tsx'

export const MediaKit = [
  // A pasted address becomes a link, whatever it leads to, and pasted files belong to the composer.
  toPlatePlugin(BaseImagePlugin)
    .configure({ options: { disableEmbedInsert: true, disableUploadInsert: true } })
    .withComponent(ImageElement),
  toPlatePlugin(BaseMediaEmbedPlugin).withComponent(FileElement),
  toPlatePlugin(BaseVideoPlugin).withComponent(VideoElement),
  toPlatePlugin(BaseAudioPlugin).withComponent(AudioElement),
  toPlatePlugin(BaseFilePlugin).withComponent(FileElement),
]
