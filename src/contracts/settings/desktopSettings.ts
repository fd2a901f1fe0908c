/** The desktop application's toolbar on text selected in other applications. */
export interface SelectionToolbarSettings {
  enabled: boolean
  triggerModifier: string
  translationFromLang: string
  translationToLang: string
  /** Whether each item is offered. */
  features: Record<string, boolean>
  /** The items in the order shown. */
  order: string[]
  /** Applications in which the toolbar is disabled. */
  disabledApps: { bundleId: string; name: string; icon?: string }[]
}

/** The desktop application's own speech recognition. */
interface VoiceRecognitionSettings {
  enabled: boolean
  hotkey: string
  gpuAcceleration: boolean
  modelPath: string
  language: string
  sensitivity: number
  /** Seconds, as `maxDuration`. */
  minDuration: number
  maxDuration: number
  sampleRate: number
  autoGpuDetection: boolean
}

/** The user setting `desktopHotkeys`. */
export interface DesktopSettings {
  /** Opens the window for a quick note. */
  quickNote: string
  /** Opens the window for a quick question to the assistant. */
  quickAI: string
  enabled: boolean
  aiEnabled: boolean
  systemTrayEnabled: boolean
  windowBehavior: string
  textSelectionToolbar: SelectionToolbarSettings
  voiceRecognition: VoiceRecognitionSettings
}

export const DEFAULT_SELECTION_TOOLBAR: SelectionToolbarSettings = {
  enabled: false,
  triggerModifier: 'ctrl',
  translationFromLang: 'auto',
  translationToLang: 'zh',
  features: { translation: true, copy: true, qna: true, bookmark: true },
  order: ['translation', 'copy', 'qna'],
  disabledApps: [],
}

const isWindows = typeof window !== 'undefined' && window.navigator.platform.includes('Win')

export const DEFAULT_VOICE_RECOGNITION: VoiceRecognitionSettings = {
  enabled: false,
  hotkey: 'F2',
  gpuAcceleration: isWindows,
  modelPath: '',
  language: 'auto',
  sensitivity: 0.6,
  minDuration: 0.1,
  maxDuration: 30,
  sampleRate: 16000,
  autoGpuDetection: true,
}

/** Merge a change over these before storing it: the desktop application expects every member. */
export const DEFAULT_DESKTOP_SETTINGS: DesktopSettings = {
  quickNote: 'Shift+Space',
  quickAI: 'Alt+Space',
  enabled: true,
  aiEnabled: true,
  systemTrayEnabled: true,
  windowBehavior: 'show',
  textSelectionToolbar: DEFAULT_SELECTION_TOOLBAR,
  voiceRecognition: DEFAULT_VOICE_RECOGNITION,
}
