const pointing = /[这那上].{0,4}[图画]|刚才.{0,4}[图画]/su

const words =
  /图片|图像|画面|照片|海报|插画|改成|换成|背景|颜色|构图|this image|that image|the image|picture|photo|poster|illustration|make it|change it|edit it/i

/** Whether a question is about the picture before it, which then goes along again. */
export const refersToImage = (text: string, forced = false): boolean =>
  forced || pointing.test(text) || words.test(text)
