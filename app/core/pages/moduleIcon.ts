import { getSideMenu } from './SideMenuService'

export const getIconByModule = (code: string) => getSideMenu().find(menu => menu.code === code.toUpperCase())?.icon ?? ''
