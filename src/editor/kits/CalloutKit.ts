import { CalloutPlugin } from '@platejs/callout/react'
import { CalloutElement } from '../../editor-elements/CalloutElement.tsx'

export const CalloutKit = [CalloutPlugin.withComponent(CalloutElement)]
