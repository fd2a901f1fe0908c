import { getApiOrigin } from '../../transport/apiOrigin.ts'
import { playerSources } from '../playerSources.ts'

// A view of an App can lead its own frame anywhere. A foreign page would then get what is meant for the view.
const policy = document.createElement('meta')
policy.httpEquiv = 'Content-Security-Policy'
policy.content = `frame-src 'self' ${getApiOrigin()} ${playerSources.join(' ')}`
document.head.append(policy)
