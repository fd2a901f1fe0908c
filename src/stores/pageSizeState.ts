import { StorageState } from './StorageState.ts'

/** How many items a page of any list has. */
export const pageSizeState = new StorageState({ key: 'pageSize', default: 30 })
