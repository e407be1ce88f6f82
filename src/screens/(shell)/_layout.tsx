export { ShellLayout as default } from '@/shell/ShellLayout';
