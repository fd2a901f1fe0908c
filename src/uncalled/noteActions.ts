import { noteCommands } from '../notes/commands/noteCommands.tsx'
import { runOnSelected } from '../notes/menu/runOnSelected.ts'

export const ConvertItemFunction = () => runOnSelected(noteCommands.convert)
export const toggleNotePin = () => runOnSelected(noteCommands.pin)
export const toggleNoteArchive = () => runOnSelected(noteCommands.archive)
export const openNoteComments = () => runOnSelected(noteCommands.comment)
export const startMultiSelect = () => runOnSelected(noteCommands.select)
export const deleteNotePermanently = () => runOnSelected(noteCommands.purge)
