import { faBan, faLock, faTimes, faWarning } from '@fortawesome/free-solid-svg-icons'
import { addIcons } from './registry'

addIcons({ 'fa-ban': faBan, 'fa-lock': faLock, 'fa-times': faTimes, 'fa-warning': faWarning })
