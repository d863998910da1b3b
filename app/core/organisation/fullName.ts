import type { User } from './records'

export const fullName = ({ firstName, surname }: Pick<User, 'firstName' | 'surname'>) => `${firstName} ${surname}`
