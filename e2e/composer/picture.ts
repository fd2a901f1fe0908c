const red =
  'iVBORw0KGgoAAAANSUhEUgAAAAgAAAAICAIAAABLbSncAAAAEklEQVR4nGP4z8CAFWEXHbQSACj/P8Fu7N9hAAAAAElFTkSuQmCC'

export const picture = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(red, 'base64') })
