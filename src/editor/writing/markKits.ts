import {
  BoldRules,
  CodeRules,
  HighlightRules,
  ItalicRules,
  MarkComboRules,
  StrikethroughRules,
  SubscriptRules,
  SuperscriptRules,
} from '@platejs/basic-nodes'
import {
  BoldPlugin,
  CodePlugin,
  HighlightPlugin,
  ItalicPlugin,
  KbdPlugin,
  StrikethroughPlugin,
  SubscriptPlugin,
  SuperscriptPlugin,
  UnderlinePlugin,
} from '@platejs/basic-nodes/react'
import {
  FontBackgroundColorPlugin,
  FontColorPlugin,
  FontFamilyPlugin,
  FontSizePlugin,
} from '@platejs/basic-styles/react'
import { aroundWords, inProse } from './rules/inProse.ts'

export const BasicMarksKit = [
  BoldPlugin.configure({
    inputRules: [
      BoldRules.markdown({ variant: '*', enabled: aroundWords('**') }),
      BoldRules.markdown({ variant: '_', enabled: aroundWords('__') }),
      MarkComboRules.markdown({ variant: 'boldItalicUnderline', enabled: aroundWords('___') }),
      MarkComboRules.markdown({ variant: 'italicUnderline', enabled: aroundWords('__') }),
    ],
  }),
  ItalicPlugin.configure({
    inputRules: [
      ItalicRules.markdown({ variant: '*', enabled: aroundWords('*') }),
      ItalicRules.markdown({ variant: '_', enabled: aroundWords('_') }),
    ],
  }),
  UnderlinePlugin,
  CodePlugin.configure({
    inputRules: [CodeRules.markdown({ enabled: inProse('`') })],
    shortcuts: { toggle: { keys: 'mod+e' } },
  }),
  StrikethroughPlugin.configure({
    inputRules: [StrikethroughRules.markdown({ enabled: inProse('~~') })],
    shortcuts: { toggle: { keys: 'mod+shift+x' } },
  }),
  SubscriptPlugin.configure({
    inputRules: [SubscriptRules.markdown({ enabled: inProse('~') })],
    shortcuts: { toggle: { keys: 'mod+comma' } },
  }),
  SuperscriptPlugin.configure({
    inputRules: [SuperscriptRules.markdown({ enabled: inProse('^') })],
    shortcuts: { toggle: { keys: 'mod+period' } },
  }),
  HighlightPlugin.configure({
    inputRules: [
      HighlightRules.markdown({ variant: '==', enabled: inProse('==') }),
      HighlightRules.markdown({ variant: '≡', enabled: inProse('≡') }),
    ],
    shortcuts: { toggle: { keys: 'mod+shift+h' } },
  }),
  KbdPlugin,
]

/** Black is the default colour, not one to store: it would be unreadable in the dark theme. */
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
