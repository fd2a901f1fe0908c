import { RootStore } from '../stores/RootStore.ts'

export const useStore = () => RootStore.init()
