// One file each: the package's index would bring the icons of all other screens along.
import { faLock } from '@fortawesome/free-solid-svg-icons/faLock'
import { faWarning } from '@fortawesome/free-solid-svg-icons/faWarning'
import { addIcons } from './registry'

addIcons({ 'fa-lock': faLock, 'fa-warning': faWarning })
