import { createContext } from 'react'
import type { TableCell } from '../../document.ts'

/** How the columns of the table around are aligned. */
export const ColumnAlignments = createContext<TableCell['columnAlign'][]>([])
