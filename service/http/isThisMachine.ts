export const isThisMachine = (host = '') => /^(?:localhost|127\.[\d.]+|::1)$/.test(host)
