import {
  FontBackgroundColorPlugin,
  FontColorPlugin,
  FontFamilyPlugin,
  FontSizePlugin,
} from '@platejs/basic-styles/react'

export const FontKit = [
  FontColorPlugin.configure({ inject: { targetPlugins: ['p'] } }).extendTransforms(({ editor }) => ({
    /** Black is no colour of its own: kept in the note, it could not be read on a dark page. */
    addMark: (color: string) => {
      if (color === 'black') editor.tf.removeMark('color')
      else editor.tf.addMark('color', color)
    },
  })),
  FontBackgroundColorPlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontSizePlugin.configure({ inject: { targetPlugins: ['p'] } }),
  FontFamilyPlugin.configure({ inject: { targetPlugins: ['p'] } }),
]
