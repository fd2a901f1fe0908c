// The build puts this in place of the package `validator`, of which the plugin for word processors needs one check. The
// other hundred can't be shaken off, and were an eighth of the editor.
import isURL from 'validator/es/lib/isURL.js'

export default { isURL }
