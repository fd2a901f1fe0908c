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
import { inProse } from '../rules/inProse.ts'

export const BasicMarksKit = [
  BoldPlugin.configure({
    inputRules: [
      BoldRules.markdown({ variant: '*', enabled: inProse('**') }),
      BoldRules.markdown({ variant: '_', enabled: inProse('__') }),
      MarkComboRules.markdown({ variant: 'boldItalicUnderline', enabled: inProse('___') }),
      MarkComboRules.markdown({ variant: 'italicUnderline', enabled: inProse('__') }),
    ],
  }),
  ItalicPlugin.configure({
    inputRules: [
      ItalicRules.markdown({ variant: '*', enabled: inProse('*') }),
      ItalicRules.markdown({ variant: '_', enabled: inProse('_') }),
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
