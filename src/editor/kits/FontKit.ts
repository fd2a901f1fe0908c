import {
  FontBackgroundColorPlugin,
  FontColorPlugin,
  FontFamilyPlugin,
  FontSizePlugin,
} from '@platejs/basic-styles/react'

/** Black is no colour of its own: kept in the note, it could not be read on a dark page. */
const isBlack = (color: string) =>
  /^(?:black|windowtext|#0{3}f?|#0{6}(?:ff)?|rgba?\(0[, ]+0[, ]+0(?:[,/ ]+1)?\))$/i.test(color.trim())

export const FontKit = [
  FontColorPlugin.configure({
    inject: { targetPlugins: ['p'] },
    parsers: {
      html: {
        deserializer: {
          parse: ({ element: { style } }) =>
            style.color && !isBlack(style.color) ? { color: style.color } : undefined,
        },
      },
    },
  }).extendTransforms(({ editor }) => ({
    addMark: (color: string) => {
      if (isBlack(color)) editor.tf.removeMark('color')
      else editor.tf.addMark('color', color)
    },
  })),
  FontBackgroundColorPlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontSizePlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontFamilyPlugin.configure({ inject: { targetPlugins: ['p'] } }),
]
