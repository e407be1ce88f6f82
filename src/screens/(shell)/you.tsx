export { YouTab as default } from '@/settings/you/YouTab';
