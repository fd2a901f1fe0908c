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
import { isPartOfLonger } from './rules/textSubstitutions.ts'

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
      HighlightRules.markdown({
        variant: '==',
        enabled: (context) =>
          !isPartOfLonger(context.getBlockTextBeforeSelection()) && inProse('==')(context),
      }),
      HighlightRules.markdown({ variant: '≡', enabled: inProse('≡') }),
    ],
    shortcuts: { toggle: { keys: 'mod+shift+h' } },
  }),
  KbdPlugin,
]

/** Black is the default colour, not one to store: it would be unreadable in the dark theme. */
const isBlack = (color: string) =>
  /^(?:black|windowtext|#0{3}f?|#0{6}(?:ff)?|rgba?\(0[, ]+0[, ]+0(?:[,/ ]+1)?\))$/i.test(color.trim())

/**
 * Reads a colour from copied HTML. Black, white, grey and the colour of links are those of its page, and would be unreadable in
 * another theme.
 */
const ownColor = (mark: 'color' | 'backgroundColor') => ({
  html: {
    deserializer: {
      parse: ({ element }: { element: HTMLElement }) => {
        const color = element.style[mark]
        return isColorful(color) && !element.closest('a') ? { [mark]: color } : undefined
      },
    },
  },
})

function isColorful(color: string): boolean {
  const channels = /^rgba?\((\d+), (\d+), (\d+)(?!, 0\))/.exec(color)?.slice(1).map(Number)
  if (channels) return Math.max(...channels) - Math.min(...channels) > 40
  return /^[a-z]+$/.test(color) && !plainColor.test(color)
}

const plainColor = /black|white|gr[ae]y|silver|text|window|transparent|current|inherit|initial|unset|revert/

const noMark = { html: { deserializer: { parse: () => undefined } } }

export const FontKit = [
  FontColorPlugin.configure({
    inject: { targetPlugins: ['p'] },
    parsers: ownColor('color'),
  }).extendTransforms(({ editor }) => ({
    addMark: (color: string) => {
      if (isBlack(color)) editor.tf.removeMark('color')
      else editor.tf.addMark('color', color)
    },
  })),
  FontBackgroundColorPlugin.configure({
    inject: { targetPlugins: ['p'] },
    parsers: ownColor('backgroundColor'),
  }),
  FontSizePlugin.configure({ inject: { targetPlugins: ['p'] }, parsers: noMark }),
  FontFamilyPlugin.configure({ inject: { targetPlugins: ['p'] }, parsers: noMark }),
]
