/** Whether macOS or Windows keeps a file of this name in folders, unseen by their users. */
export const isSystemFile = (name: string) =>
  /^(?:\._.*|\.ds_store|\.localized|thumbs\.db|desktop\.ini)$/i.test(name)
