/* The compiler lists the entries that a patch can use; the patcher finds them by name, and the linker chokes on it. */
SECTIONS { /DISCARD/ : { *(__patchable_function_entries) } } INSERT AFTER .comment;
